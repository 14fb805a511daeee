package velmarin.device

import android.webkit.CookieManager
import expo.modules.kotlin.Promise
import expo.modules.kotlin.functions.Coroutine
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.IOException
import java.net.InetSocketAddress
import java.net.Socket
import kotlinx.coroutines.Dispatchers
import kotlinx.coroutines.withContext

/** The JavaScript side is `src/platform/device.ts`. */
class DeviceModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("VelmarinDevice")

    // A coroutine: other functions share one queue, which a slow connection would hold up.
    AsyncFunction("probe") Coroutine { host: String, port: Int, timeoutMs: Int ->
      withContext(Dispatchers.IO) {
        try {
          Socket().use { it.connect(InetSocketAddress(host, port), timeoutMs) }
          true
        } catch (_: IOException) {
          false
        }
      }
    }

    // The cookie manager answers on the thread that called it, which needs a message loop.
    AsyncFunction("setCookie") { url: String, cookie: String, promise: Promise ->
      CookieManager.getInstance().setCookie(url, cookie) { stored -> promise.resolve(stored) }
    }.runOnQueue(Queues.MAIN)

    AsyncFunction("clearCookies") { promise: Promise ->
      val cookies = CookieManager.getInstance()
      cookies.removeAllCookies { removed ->
        cookies.flush()
        promise.resolve(removed)
      }
    }.runOnQueue(Queues.MAIN)
  }
}
