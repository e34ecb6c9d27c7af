using LiteNetLib.Utils;

namespace Fenwaith.Net;

/// <summary>Tells clients of the previous version, which didn't encrypt datagrams, that the server uses another protocol.</summary>
internal static class LegacyClients
{
    // Format of the library's datagrams: the low bits of the first byte are the kind of datagram, the bits above them are the number of the
    // connection, and the last four bytes are a checksum.
    private const byte ConnectRequest = 6, ConnectAccept = 7, MergedMessages = 2, KindMask = 0x1F, ConnectionMask = 0x60;
    private const int ConnectionShift = 5, TimestampOffset = 5, TimestampBytes = 8, PeerIdBytes = 4, ChecksumBytes = 4;
    private const byte ReliableChannel = 2;

    /// <summary>Two messages, preceded by their lengths: the client's version is wrong, and the connection is closed.</summary>
    private static readonly byte[] _rejectionMessages = [2, 0, (byte)RecordKind.Refused, (byte)ConnectionError.WrongProtocol, 1, 0, 0];

    /// <param name="datagram">A datagram from an address without a connection, longer than <see cref="DatagramCipher.ExtraBytes"/>.</param>
    /// <returns>The reply; null if the datagram doesn't come from a client of the previous version.</returns>
    public static byte[]? CreateReply(byte[] datagram, int length)
    {
        var checksumStart = length - ChecksumBytes;
        if (CRC32C.Compute(datagram, 0, checksumStart) != BitConverter.ToUInt32(datagram, checksumStart)) return null;
        var connectionBits = (byte)(datagram[0] & ConnectionMask);
        byte[] reply = (datagram[0] & KindMask) == ConnectRequest
            ? [ConnectAccept, .. datagram.AsSpan(TimestampOffset, TimestampBytes),
                (byte)(connectionBits >> ConnectionShift), 0, .. new byte[PeerIdBytes]]
            : [(byte)(MergedMessages | connectionBits), 0, 0, ReliableChannel, .. _rejectionMessages];
        return [.. reply, .. BitConverter.GetBytes(CRC32C.Compute(reply, 0, reply.Length))];
    }
}
