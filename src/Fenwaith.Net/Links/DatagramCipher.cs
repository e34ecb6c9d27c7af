using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Threading;

namespace Fenwaith.Net;

/// <summary>
/// Encrypts a connection's outgoing datagrams and decrypts its incoming ones, each with a key of its own. Datagrams are numbered and
/// authenticated, so nobody can change, replay or forge them.
/// </summary>
internal sealed class DatagramCipher(ReadOnlySpan<byte> sendingKey, ReadOnlySpan<byte> receivingKey)
{
    /// <summary>Bytes that encryption appends to a datagram: an authentication tag and the datagram's number, which starts at 1.</summary>
    public const int ExtraBytes = TagBytes + NumberBytes;
    public const int KeyBytes = 16, NumberBytes = 4;
    private const int TagBytes = 16, NonceBytes = 12;

    /// <summary>How far a datagram's number may be behind the newest one, because datagrams can arrive out of order.</summary>
    private const int ReplayWindow = 128;

    /// <summary>
    /// How far a datagram's number may be ahead of the newest one. Packet loss never causes a larger gap, so datagrams beyond it are
    /// dropped.
    /// </summary>
    private const int MaxSequenceNumberGap = 100_000;

    // These ciphers are never disposed, because another thread of the library may still be using them.
    private readonly AesGcm _sendingCipher = new(sendingKey, TagBytes), _receivingCipher = new(receivingKey, TagBytes);
    private readonly Lock _lock = new();
    private uint _lastSentNumber, _newestReceivedNumber;
    private UInt128 _receivedNumbers;

    /// <summary>Encrypts a datagram in place. Returns false after four billion datagrams, when a new connection is needed.</summary>
    /// <param name="datagram">The plaintext, followed by <see cref="ExtraBytes"/> of free space.</param>
    public bool TryEncrypt(Span<byte> datagram)
    {
        var content = datagram[..^ExtraBytes];
        Span<byte> nonce = stackalloc byte[NonceBytes];
        lock (_lock)
        {
            if (_lastSentNumber == uint.MaxValue) return false;
            BinaryPrimitives.WriteUInt32LittleEndian(nonce, ++_lastSentNumber);
            _sendingCipher.Encrypt(nonce, content, content, datagram.Slice(content.Length, TagBytes));
        }
        nonce[..NumberBytes].CopyTo(datagram[^NumberBytes..]);
        return true;
    }

    /// <summary>
    /// Decrypts a datagram in place. Returns false if it is damaged, forged or replayed. Must not be called by two threads at once.
    /// </summary>
    public bool TryDecrypt(Span<byte> datagram)
    {
        var content = datagram[..^ExtraBytes];
        Span<byte> nonce = stackalloc byte[NonceBytes];
        datagram[^NumberBytes..].CopyTo(nonce);
        var number = BinaryPrimitives.ReadUInt32LittleEndian(nonce);
        var numbersBehind = (long)_newestReceivedNumber - number;
        if (numbersBehind is >= ReplayWindow or < -MaxSequenceNumberGap
            || numbersBehind >= 0 && (_receivedNumbers >> (int)numbersBehind & 1) != 0) return false;
        try
        {
            _receivingCipher.Decrypt(nonce, content, datagram.Slice(content.Length, TagBytes), content);
        }
        catch (AuthenticationTagMismatchException)
        {
            return false;
        }
        if (numbersBehind < 0)
        {
            _newestReceivedNumber = number;
            _receivedNumbers = numbersBehind > -ReplayWindow ? _receivedNumbers << (int)-numbersBehind | 1 : 1;
        }
        else _receivedNumbers |= UInt128.One << (int)numbersBehind;
        return true;
    }
}
