using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Threading;

namespace Fenwaith.Net;

/// <summary>
/// Encrypts a connection's outgoing datagrams and decrypts its incoming ones, each with a key of its own. Datagrams are numbered and
/// authenticated, so nobody can change, replay or forge them.
/// </summary>
internal sealed class LinkCipher(ReadOnlySpan<byte> sendingKey, ReadOnlySpan<byte> receivingKey)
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
    private const int MaxGap = 100_000;

    // These ciphers are never disposed, because another thread of the library may still be using them.
    private readonly AesGcm _sending = new(sendingKey, TagBytes), _receiving = new(receivingKey, TagBytes);
    private readonly Lock _lock = new();
    private uint _lastSent, _newestReceived;
    private UInt128 _receivedWindow;

    /// <summary>Encrypts a datagram in place. Returns false after four billion datagrams, when a new connection is needed.</summary>
    /// <param name="datagram">The plaintext, followed by <see cref="ExtraBytes"/> of free space.</param>
    public bool TryEncrypt(Span<byte> datagram)
    {
        var text = datagram[..^ExtraBytes];
        Span<byte> nonce = stackalloc byte[NonceBytes];
        lock (_lock)
        {
            if (_lastSent == uint.MaxValue) return false;
            BinaryPrimitives.WriteUInt32LittleEndian(nonce, ++_lastSent);
            _sending.Encrypt(nonce, text, text, datagram.Slice(text.Length, TagBytes));
        }
        nonce[..NumberBytes].CopyTo(datagram[^NumberBytes..]);
        return true;
    }

    /// <summary>
    /// Decrypts a datagram in place. Returns false if it is damaged, forged or replayed. Must not be called by two threads at once.
    /// </summary>
    public bool TryDecrypt(Span<byte> datagram)
    {
        var text = datagram[..^ExtraBytes];
        Span<byte> nonce = stackalloc byte[NonceBytes];
        datagram[^NumberBytes..].CopyTo(nonce);
        var number = BinaryPrimitives.ReadUInt32LittleEndian(nonce);
        var age = (long)_newestReceived - number;
        if (age is >= ReplayWindow or < -MaxGap
            || age >= 0 && (_receivedWindow >> (int)age & 1) != 0) return false;
        try
        {
            _receiving.Decrypt(nonce, text, datagram.Slice(text.Length, TagBytes), text);
        }
        catch (AuthenticationTagMismatchException)
        {
            return false;
        }
        if (age < 0)
        {
            _newestReceived = number;
            _receivedWindow = age > -ReplayWindow ? _receivedWindow << (int)-age | 1 : 1;
        }
        else _receivedWindow |= UInt128.One << (int)age;
        return true;
    }
}
