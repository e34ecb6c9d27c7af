using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Fenwaith.Net;

/// <summary>Stands between the library and the line: the library sees only what the other end of a connection has sealed.</summary>
internal abstract class SealedLayer() : PacketLayerBase(Seal.ExtraBytes)
{
    /// <summary>Sends greetings; whoever makes it sets it here.</summary>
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
            // Sealed datagrams are numbered from 1.
            data.AsSpan(offset + length, Seal.NumberBytes).Clear();
            length += Seal.NumberBytes;
        }
        else if (SealOf(to) is { } seal && seal.TryClose(data.AsSpan(offset, length + Seal.ExtraBytes))) length += Seal.ExtraBytes;
        else length = 0;
    }

    /// <summary>The seal of the connection with that end, if there is one.</summary>
    protected abstract Seal? SealOf(IPEndPoint end);

    /// <summary>Takes a greeting, which anybody may have sent.</summary>
    protected abstract void Hear(IPEndPoint from, ReadOnlySpan<byte> greeting);

    /// <summary>Takes a datagram that is no greeting, from somebody who has no seal.</summary>
    protected virtual void HearStranger(IPEndPoint from, byte[] datagram, int length) { }

    protected void Say(IPEndPoint to, ReadOnlySpan<byte> greeting) => Manager!.SendUnconnectedMessage(greeting, to);
}
