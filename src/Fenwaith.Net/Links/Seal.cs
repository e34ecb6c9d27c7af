using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Threading;

namespace Fenwaith.Net;

/// <summary>
/// Closes what this end of a connection sends and opens what comes from the other, each with a key of its own that no other
/// connection has. Datagrams are numbered: nobody can change one, bring one a second time, or make one.
/// </summary>
internal sealed class Seal(ReadOnlySpan<byte> sendingKey, ReadOnlySpan<byte> receivingKey)
{
    /// <summary>What a sealed datagram has behind its text: a tag, and its number from 1.</summary>
    public const int ExtraBytes = TagBytes + NumberBytes;
    public const int KeyBytes = 16, NumberBytes = 4;
    private const int TagBytes = 16, NonceBytes = 12;

    /// <summary>
    /// Datagrams overtake each other, but not by more than this;
    /// and not so many get lost that one need be tried whose number is far ahead.
    /// </summary>
    private const int Window = 128, MostLost = 100_000;

    // Never disposed of: another thread of the library may be using them.
    private readonly AesGcm _sending = new(sendingKey, TagBytes), _receiving = new(receivingKey, TagBytes);
    private readonly Lock _turn = new();
    private uint _sent, _newest;
    private UInt128 _seen;

    /// <summary>Seals a datagram where it stands. After four thousand million of them the connection has to be made anew.</summary>
    /// <param name="datagram">The text, and room for <see cref="ExtraBytes"/> more.</param>
    public bool TryClose(Span<byte> datagram)
    {
        var text = datagram[..^ExtraBytes];
        Span<byte> nonce = stackalloc byte[NonceBytes];
        lock (_turn)
        {
            if (_sent == uint.MaxValue) return false;
            BinaryPrimitives.WriteUInt32LittleEndian(nonce, ++_sent);
            _sending.Encrypt(nonce, text, text, datagram.Slice(text.Length, TagBytes));
        }
        nonce[..NumberBytes].CopyTo(datagram[^NumberBytes..]);
        return true;
    }

    /// <summary>
    /// Opens a datagram where it stands, unless it is damaged, forged, or has been here before. Datagrams come on one thread.
    /// </summary>
    public bool TryOpen(Span<byte> datagram)
    {
        var text = datagram[..^ExtraBytes];
        Span<byte> nonce = stackalloc byte[NonceBytes];
        datagram[^NumberBytes..].CopyTo(nonce);
        var number = BinaryPrimitives.ReadUInt32LittleEndian(nonce);
        var age = (long)_newest - number;
        if (age is >= Window or < -MostLost || age >= 0 && (_seen >> (int)age & 1) != 0) return false;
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
            _newest = number;
            _seen = age > -Window ? _seen << (int)-age | 1 : 1;
        }
        else _seen |= UInt128.One << (int)age;
        return true;
    }
}
