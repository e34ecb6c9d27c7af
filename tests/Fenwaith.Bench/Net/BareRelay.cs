using System.Collections.Concurrent;
using Fenwaith.Net;
using LiteNetLib;

namespace Fenwaith.Tests;

/// <summary>
/// The simplest possible game server, as a baseline for measurements. It forwards every message to the other players in the group without
/// reading it.
/// </summary>
internal sealed class BareRelay : ILiteNetEventListener, IDisposable
{
    private readonly ConcurrentDictionary<int, List<LiteNetPeer>> _groups = [];
    private readonly ServerEncryptionLayer _encryptionLayer = new();
    private readonly LiteNetManager _manager;

    public BareRelay()
    {
        _manager = new(this, _encryptionLayer)
        {
            UnsyncedEvents = true,
            PacketPoolSize = 16 * 1024,
            IPv6Enabled = false,
            DisconnectTimeout = 10_000,
            AutoRecycle = true,
        };
        _encryptionLayer.Manager = _manager;
        _manager.Start();
    }

    public int Port => _manager.LocalPort;

    public void Dispose() => _manager.Stop();

    public void OnConnectionRequest(LiteConnectionRequest request) => request.Accept();
    public void OnPeerConnected(LiteNetPeer peer) => _encryptionLayer.OnConnected(peer);
    public void OnPeerDisconnected(LiteNetPeer peer, DisconnectInfo info) { }

    public void OnNetworkReceive(LiteNetPeer peer, NetPacketReader reader, DeliveryMethod method)
    {
        var message = reader.GetRemainingBytesSpan();
        if (peer.Tag is not List<LiteNetPeer> group)
        {
            // The first message of a player contains the number of their group.
            peer.Tag = group = _groups.GetOrAdd(BitConverter.ToInt32(message), static _ => []);
            group.Add(peer);
            return;
        }
        foreach (var otherPeer in group)
        {
            if (otherPeer != peer) otherPeer.Send(message, method);
        }
    }
}
