using LiteNetLib;
using LiteNetLib.Layers;

namespace Fenwaith.Net;

/// <summary>Encrypts and decrypts all datagrams between the network library and the socket.</summary>
/// <remarks>Forged datagrams never reach the library.</remarks>
internal abstract class EncryptionLayer() : PacketLayerBase(DatagramCipher.ExtraBytes)
{
    /// <summary>The library's manager, which sends the handshake messages.</summary>
    /// <remarks>Its constructor needs this layer, so it is set later.</remarks>
    public LiteNetManager? Manager { get; set; }

    /// <summary>Whether the other end may open a connection.</summary>
    public virtual bool AcceptsConnections => false;

    /// <summary>Why this end couldn't open a connection.</summary>
    public virtual LinkEvent ConnectFailure => LinkEvent.Refused;

    /// <summary>Called once the library has opened a connection.</summary>
    /// <returns>The client at the other end, if this end is a server and still remembers it.</returns>
    public virtual AuthenticatedClient? OnConnected(IPEndPoint address) => null;
    public virtual void OnDisconnected(AuthenticatedClient client) { }

    public override void ProcessInboundPacket(ref IPEndPoint sender, ref byte[] data, ref int length)
    {
        var datagram = data.AsSpan(0, length);
        length = 0; // unless it can be decrypted, the library never sees the datagram
        if (datagram.Length <= DatagramCipher.ExtraBytes) return;
        var isEncrypted = datagram[^DatagramCipher.NumberBytes..].ContainsAnyExcept((byte)0); // see ProcessOutBoundPacket
        if (!isEncrypted)
        {
            if (datagram[0] != Handshake.MessageMark) return;
            var content = datagram[Handshake.ContentOffset..^DatagramCipher.NumberBytes];
            OnHandshake(sender, (Handshake.Step)datagram[1], content);
        }
        else if (FindCipher(sender) is not { } cipher) OnUnknownDatagram(sender, data, datagram.Length);
        else if (cipher.TryDecrypt(datagram)) length = datagram.Length - DatagramCipher.ExtraBytes;
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint receiver, ref byte[] data, ref int offset, ref int length)
    {
        if (data[offset] == Handshake.MessageMark)
        {
            // The number 0 marks a handshake message; encrypted datagrams are numbered from 1.
            data.AsSpan(offset + length, DatagramCipher.NumberBytes).Clear();
            length += DatagramCipher.NumberBytes;
        }
        else if (FindCipher(receiver) is { } cipher
            && cipher.TryEncrypt(data.AsSpan(offset, length + DatagramCipher.ExtraBytes)))
            length += DatagramCipher.ExtraBytes;
        else length = 0; // send nothing that isn't encrypted
    }

    /// <summary>Finds the cipher for the connection with this address; null if there is none.</summary>
    protected abstract DatagramCipher? FindCipher(IPEndPoint endpoint);

    /// <summary>Handles a handshake message. Anybody may have sent it, because it isn't encrypted.</summary>
    protected abstract void OnHandshake(IPEndPoint sender, Handshake.Step step, ReadOnlySpan<byte> content);

    /// <summary>Handles a datagram from an unknown address that isn't a handshake message.</summary>
    protected virtual void OnUnknownDatagram(IPEndPoint sender, byte[] datagram, int length) { }

    protected void SendHandshakeMessage(IPEndPoint receiver, ReadOnlySpan<byte> message) =>
        Manager!.SendUnconnectedMessage(message, receiver);
}
