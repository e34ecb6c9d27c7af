using System.Buffers.Binary;

namespace Fenwaith.Net;

/// <summary>Encrypts a connection's datagrams, so that nobody can read, change, replay or forge them.</summary>
internal sealed class DatagramCipher(ReadOnlySpan<byte> sendingKey, ReadOnlySpan<byte> receivingKey)
{
    /// <summary>Bytes that encryption appends: an authentication tag and the datagram's number.</summary>
    public const int ExtraBytes = TagBytes + NumberBytes;
    public const int KeyBytes = 16, NumberBytes = 4;
    private const int TagBytes = 16, NonceBytes = 12;

    // These ciphers are never disposed, because another thread of the library may still be using them.
    private readonly AesGcm _sendingCipher = new(sendingKey, TagBytes), _receivingCipher = new(receivingKey, TagBytes);

    /// <summary>Held while encrypting, because several threads send. The library receives on a single thread.</summary>
    private readonly Lock _sendingLock = new();
    private uint _lastSentNumber;
    private ReplayWindow _replayWindow;

    /// <summary>Encrypts a datagram in place. Returns false once all four billion numbers are used up.</summary>
    /// <param name="datagram">The plaintext, followed by <see cref="ExtraBytes"/> of free space.</param>
    public bool TryEncrypt(Span<byte> datagram)
    {
        var content = datagram[..^ExtraBytes];
        Span<byte> nonce = stackalloc byte[NonceBytes];
        lock (_sendingLock)
        {
            if (_lastSentNumber == uint.MaxValue) return false;
            BinaryPrimitives.WriteUInt32LittleEndian(nonce, ++_lastSentNumber);
            _sendingCipher.Encrypt(nonce, content, content, datagram.Slice(content.Length, TagBytes));
        }
        nonce[..NumberBytes].CopyTo(datagram[^NumberBytes..]);
        return true;
    }

    /// <summary>Decrypts a datagram in place. Returns false if it is damaged, forged or replayed.</summary>
    public bool TryDecrypt(Span<byte> datagram)
    {
        var content = datagram[..^ExtraBytes];
        Span<byte> nonce = stackalloc byte[NonceBytes];
        datagram[^NumberBytes..].CopyTo(nonce);
        var number = BinaryPrimitives.ReadUInt32LittleEndian(nonce);
        if (!_replayWindow.Accepts(number)) return false;
        try
        {
            _receivingCipher.Decrypt(nonce, content, datagram.Slice(content.Length, TagBytes), content);
        }
        catch (AuthenticationTagMismatchException)
        {
            return false;
        }
        _replayWindow.MarkReceived(number);
        return true;
    }

    /// <summary>Remembers which datagrams have been received, so that each is accepted only once.</summary>
    private struct ReplayWindow
    {
        /// <summary>How far a number may be behind the newest one, because datagrams can overtake each other.</summary>
        private const int MaxNumbersBehind = 127; // the bits of _receivedNumbers, without that of the newest datagram

        /// <summary>How far a number may be ahead of the newest one. Packet loss never causes a larger gap.</summary>
        private const int MaxNumbersAhead = 100_000;

        private uint _newestNumber;
        private UInt128 _receivedNumbers; // bit 0 stands for the newest number, bit 1 for the one before, and so on

        public readonly bool Accepts(uint number)
        {
            if (number > _newestNumber) return number - _newestNumber <= MaxNumbersAhead;
            var numbersBehind = _newestNumber - number;
            if (numbersBehind > MaxNumbersBehind) return false;
            var bit = UInt128.One << (int)numbersBehind;
            var wasReceived = (_receivedNumbers & bit) != 0;
            return !wasReceived;
        }

        public void MarkReceived(uint number)
        {
            if (number > _newestNumber)
            {
                var numbersAhead = number - _newestNumber;
                _receivedNumbers = numbersAhead <= MaxNumbersBehind ? _receivedNumbers << (int)numbersAhead : 0;
                _newestNumber = number;
            }
            _receivedNumbers |= UInt128.One << (int)(_newestNumber - number);
        }
    }
}
