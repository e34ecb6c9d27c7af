using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Fenwaith.Net;

/// <summary>
/// Encryption layer between the network library and the network: the library only sees what the other end of a connection has encrypted.
/// </summary>
internal abstract class SealedLayer() : PacketLayerBase(Seal.ExtraBytes)
{
    /// <summary>
    /// The library's manager, which sends the handshake messages. Its constructor needs this layer, so it is set afterwards.
    /// </summary>
    public LiteNetManager? Manager { get; set; }

    public override void ProcessInboundPacket(ref IPEndPoint from, ref byte[] data, ref int length)
    {
        var datagram = data.AsSpan(0, length);
        length = 0;
        if (datagram.Length <= Seal.ExtraBytes) return;
        if (datagram[^Seal.NumberBytes..].ContainsAnyExcept((byte)0))
        {
            if (SealOf(from) is not { } seal) HearStranger(from, data, datagram.Length);
            else if (seal.TryOpen(datagram)) length = datagram.Length - Seal.ExtraBytes;
        }
        else if (datagram[0] == Greeting.Mark) Hear(from, datagram[..^Seal.NumberBytes]);
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint to, ref byte[] data, ref int offset, ref int length)
    {
        if (data[offset] == Greeting.Mark)
        {
            // The number 0 marks a handshake message; encrypted datagrams are numbered from 1.
            data.AsSpan(offset + length, Seal.NumberBytes).Clear();
            length += Seal.NumberBytes;
        }
        else if (SealOf(to) is { } seal && seal.TryClose(data.AsSpan(offset, length + Seal.ExtraBytes))) length += Seal.ExtraBytes;
        else length = 0;
    }

    /// <summary>The encryption of the connection with that address, or null when there is none.</summary>
    protected abstract Seal? SealOf(IPEndPoint end);

    /// <summary>Handles a handshake message, which anybody may have sent.</summary>
    protected abstract void Hear(IPEndPoint from, ReadOnlySpan<byte> greeting);

    /// <summary>Handles any other datagram from an address without a connection.</summary>
    protected virtual void HearStranger(IPEndPoint from, byte[] datagram, int length) { }

    protected void Say(IPEndPoint to, ReadOnlySpan<byte> greeting) => Manager!.SendUnconnectedMessage(greeting, to);
}
