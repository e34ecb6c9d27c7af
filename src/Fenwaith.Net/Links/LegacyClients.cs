using LiteNetLib.Utils;

namespace Fenwaith.Net;

/// <summary>
/// Tells clients of the previous version, which didn't encrypt their datagrams, that the server uses another protocol. Nothing is stored
/// for them. Each reply is shorter than its request, so that the server can't be abused to flood a forged address.
/// </summary>
internal static class LegacyClients
{
    // Format of the library's datagrams: the low bits of the first byte are the kind of datagram, the bits above them are the number of the
    // connection, and the last four bytes are a checksum.
    private const byte ConnectRequest = 6, Connected = 7, MergedMessages = 2, KindBits = 0x1F, ConnectionBits = 0x60;
    private const int ConnectionShift = 5, TimeStart = 5, TimeBytes = 8, PeerBytes = 4, ChecksumBytes = 4;
    private const byte Channel = 2;

    /// <summary>
    /// Two messages, each after its length: the first tells the client that its version is wrong, the second closes the connection.
    /// </summary>
    private static readonly byte[] _rejectionMessages = [2, 0, (byte)RecordKind.Refused, (byte)LossCause.WrongProtocol, 1, 0, 0];

    /// <param name="datagram">A datagram from an address without a connection, longer than <see cref="LinkCipher.ExtraBytes"/>.</param>
    /// <returns>The reply; null if the datagram doesn't come from a client of the previous version.</returns>
    public static byte[]? Answer(byte[] datagram, int length)
    {
        var end = length - ChecksumBytes;
        if (CRC32C.Compute(datagram, 0, end) != BitConverter.ToUInt32(datagram, end)) return null;
        var connection = (byte)(datagram[0] & ConnectionBits);
        byte[] answer = (datagram[0] & KindBits) == ConnectRequest
            ? [Connected, .. datagram.AsSpan(TimeStart, TimeBytes),
                (byte)(connection >> ConnectionShift), 0, .. new byte[PeerBytes]]
            : [(byte)(MergedMessages | connection), 0, 0, Channel, .. _rejectionMessages];
        return [.. answer, .. BitConverter.GetBytes(CRC32C.Compute(answer, 0, answer.Length))];
    }
}
