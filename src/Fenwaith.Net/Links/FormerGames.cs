using LiteNetLib.Utils;

namespace Fenwaith.Net;

/// <summary>
/// Games of the last version, whose datagrams were not sealed. They are led just far enough to hear that the server speaks another one. It
/// keeps nothing for them, and each answer is shorter than what it answers.
/// </summary>
internal static class FormerGames
{
    // Datagrams as the library writes them: the kind, with the connection's number in the bits above it, and at the end a checksum.
    private const byte AsksForConnection = 6, Connected = 7, SeveralMessages = 2, KindBits = 0x1F, ConnectionBits = 0x60;
    private const int ConnectionShift = 5, TimeStart = 5, TimeBytes = 8, PeerBytes = 4, SumBytes = 4;
    private const byte Channel = 2;

    /// <summary>Refused for its version, and the end of the connection.</summary>
    private static readonly byte[] _messages = [2, 0, (byte)RecordKind.Refused, (byte)LossCause.WrongProtocol, 1, 0, 0];

    /// <param name="datagram">From somebody who has no seal, and longer than <see cref="Seal.ExtraBytes"/>.</param>
    /// <returns>None for anybody else.</returns>
    public static byte[]? Answer(byte[] datagram, int length)
    {
        var end = length - SumBytes;
        if (CRC32C.Compute(datagram, 0, end) != BitConverter.ToUInt32(datagram, end)) return null;
        var connection = (byte)(datagram[0] & ConnectionBits);
        byte[] answer = (datagram[0] & KindBits) == AsksForConnection
            ? [Connected, .. datagram.AsSpan(TimeStart, TimeBytes), (byte)(connection >> ConnectionShift), 0, .. new byte[PeerBytes]]
            : [(byte)(SeveralMessages | connection), 0, 0, Channel, .. _messages];
        return [.. answer, .. BitConverter.GetBytes(CRC32C.Compute(answer, 0, answer.Length))];
    }
}
