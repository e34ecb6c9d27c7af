using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Threading;

namespace Fenwaith.Net;

/// <summary>
/// Encrypts what this end of a connection sends and decrypts what it receives, each with a key that no other connection has. Datagrams are
/// numbered and authenticated, so nobody can change, repeat or forge one.
/// </summary>
internal sealed class LinkCipher(ReadOnlySpan<byte> sendingKey, ReadOnlySpan<byte> receivingKey)
{
    /// <summary>
    /// Bytes that encryption adds behind the text: an authentication tag, and the datagram's number, which counts from 1.
    /// </summary>
    public const int ExtraBytes = TagBytes + NumberBytes;
    public const int KeyBytes = 16, NumberBytes = 4;
    private const int TagBytes = 16, NonceBytes = 12;

    /// <summary>
    /// How far a datagram's number may be behind the newest one, since datagrams overtake each other, and how far ahead of it. So many
    /// never get lost in a row, so a larger gap is ignored.
    /// </summary>
    private const int Window = 128, MaxGap = 100_000;

    // Never disposed of: another thread of the library may be using them.
    private readonly AesGcm _sending = new(sendingKey, TagBytes), _receiving = new(receivingKey, TagBytes);
    private readonly Lock _lock = new();
    private uint _lastSent, _newestReceived;
    private UInt128 _receivedWindow;

    /// <summary>Encrypts a datagram in place. Returns false after four billion datagrams, when a new connection is needed.</summary>
    /// <param name="datagram">The text, followed by <see cref="ExtraBytes"/> of free space.</param>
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
    /// Decrypts a datagram in place. Returns false if it is damaged, forged or repeated. Must not be called by two threads at once.
    /// </summary>
    public bool TryDecrypt(Span<byte> datagram)
    {
        var text = datagram[..^ExtraBytes];
        Span<byte> nonce = stackalloc byte[NonceBytes];
        datagram[^NumberBytes..].CopyTo(nonce);
        var number = BinaryPrimitives.ReadUInt32LittleEndian(nonce);
        var age = (long)_newestReceived - number;
        if (age is >= Window or < -MaxGap || age >= 0 && (_receivedWindow >> (int)age & 1) != 0) return false;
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
            _receivedWindow = age > -Window ? _receivedWindow << (int)-age | 1 : 1;
        }
        else _receivedWindow |= UInt128.One << (int)age;
        return true;
    }
}
