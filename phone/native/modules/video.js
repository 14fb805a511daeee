// Video between two devices. Here no network lets it through: an offer can be made, and then no way is found.
const { answers, ignores } = require('../answers.js');

const PARAMETERS = { codecs: [], headerExtensions: [], encodings: [], rtcp: {}, transactionId: '' };
/** What the printer's side wants to read before it answers. */
const OFFER = [
  'v=0',
  'o=- 1 1 IN IP4 127.0.0.1',
  's=-',
  't=0 0',
  'm=video 9 UDP/TLS/RTP/SAVPF 96',
  'c=IN IP4 0.0.0.0',
  'a=mid:0',
  'a=recvonly',
  'a=rtcp-mux',
  'a=setup:actpass',
  'a=ice-ufrag:phone',
  `a=ice-pwd:${'phone'.repeat(5)}`,
  `a=fingerprint:sha-256 ${Array(32).fill('AB').join(':')}`,
  'a=rtpmap:96 VP8/90000',
  '',
].join('\r\n');
const agreed = async (_connection, sdpInfo) => ({ sdpInfo, transceiversInfo: [], newTransceivers: [] });

module.exports = ({ emit }) => ({
  WebRTCModule: {
    peerConnectionInit: () => true,
    peerConnectionAddTransceiver: (connection, { type, init }) => ({
      transceiverOrder: 0,
      transceiver: {
        id: 'video',
        peerConnectionId: connection,
        direction: init.direction,
        sender: { id: 'video', peerConnectionId: connection, rtpParameters: PARAMETERS },
        receiver: {
          id: 'video',
          peerConnectionId: connection,
          rtpParameters: PARAMETERS,
          track: { id: 'video', kind: type, remote: true, enabled: true, readyState: 'live' },
        },
      },
    }),
    peerConnectionCreateOffer: (connection) => agreed(connection, { type: 'offer', sdp: OFFER }),
    peerConnectionSetLocalDescription: agreed,
    peerConnectionSetRemoteDescription(connection, given) {
      emit('peerConnectionIceConnectionChanged', { pcId: connection, iceConnectionState: 'failed' });
      return agreed(connection, given);
    },
    peerConnectionAddICECandidate: answers({ type: 'answer', sdp: OFFER }),
    peerConnectionGetStats: answers('[]'),
    ...ignores('peerConnectionClose peerConnectionDispose mediaStreamRelease mediaStreamTrackRelease'),
  },
});
