using System.Buffers.Binary;
using System.Text.Unicode;

namespace Fenwaith.Net;

/// <summary>Reads records from an untrusted sender.</summary>
/// <remarks>
/// Callers don't have to check each value. An invalid one sets <see cref="HasFailed"/>, and all further ones are empty.
/// </remarks>
public ref struct WireReader(ReadOnlySpan<byte> bytes)
{
    private readonly ReadOnlySpan<byte> _bytes = bytes;

    public int Position { get; private set; }
    public bool HasFailed { get; private set; }
    public readonly bool IsAtEnd => HasFailed || Position == _bytes.Length;

    public readonly ReadOnlySpan<byte> GetBytesSince(int position) => _bytes[position..Position];

    public byte ReadByte() => TakeBytes(1) is [var value] ? value : (byte)0;
    public int ReadUInt16() => TakeBytes(2) is { Length: 2 } bytes ? BinaryPrimitives.ReadUInt16LittleEndian(bytes) : 0;
    public int ReadInt() => TakeBytes(4) is { Length: 4 } bytes ? BinaryPrimitives.ReadInt32LittleEndian(bytes) : 0;
    public long ReadLong() => TakeBytes(8) is { Length: 8 } bytes ? BinaryPrimitives.ReadInt64LittleEndian(bytes) : 0;
    public float ReadFloat() => TakeBytes(4) is { Length: 4 } bytes ? BinaryPrimitives.ReadSingleLittleEndian(bytes) : 0;
    public double ReadDouble() => TakeBytes(8) is { Length: 8 } bytes ? BinaryPrimitives.ReadDoubleLittleEndian(bytes) : 0;

    public bool ReadBool()
    {
        var value = ReadByte();
        if (value > 1) MarkAsFailed();
        return value == 1;
    }

    public string ReadText(int maxLength = Protocol.MaxTextBytes)
    {
        var text = ReadUtf8Text(maxLength);
        return HasFailed ? "" : Encoding.UTF8.GetString(text);
    }

    /// <summary>Reads a string without decoding it, to pass it on. Fails if it isn't valid UTF-8.</summary>
    public ReadOnlySpan<byte> ReadUtf8Text(int maxLength = Protocol.MaxTextBytes)
    {
        var text = ReadBytes(maxLength);
        if (!Utf8.IsValid(text)) MarkAsFailed();
        return text;
    }

    /// <summary>Reads a property's key, which must not be empty or too long.</summary>
    public string ReadKey()
    {
        const int maxBytesPerCharacter = 4;
        var key = ReadText(maxBytesPerCharacter * Protocol.MaxKeyLength);
        if (key.Length is 0 or > Protocol.MaxKeyLength) MarkAsFailed();
        return key;
    }

    public ReadOnlySpan<byte> ReadBytes(int maxLength = Protocol.MaxTextBytes)
    {
        var length = ReadUInt16();
        if (length > maxLength) MarkAsFailed();
        return TakeBytes(length);
    }

    public Vector3 ReadVector() => new(ReadFloat(), ReadFloat(), ReadFloat());
    public Quaternion ReadRotation() => new(ReadFloat(), ReadFloat(), ReadFloat(), ReadFloat());

    public Value ReadValue()
    {
        switch ((ValueKind)ReadByte())
        {
            case ValueKind.Int: return ReadInt();
            case ValueKind.Double: return ReadDouble();
            case ValueKind.Bool: return ReadBool();
            case ValueKind.Text: return ReadText();
            case ValueKind.Vector: return ReadVector();
            case ValueKind.Bytes: return ReadBytes().ToArray();
            default:
                MarkAsFailed();
                return default;
        }
    }

    /// <summary>Skips what <see cref="ReadValues"/> would read, after checking that it is valid.</summary>
    public void SkipValues()
    {
        for (int count = ReadByte(); count > 0 && !HasFailed; count--) SkipValue();
    }

    private void SkipValue()
    {
        switch ((ValueKind)ReadByte())
        {
            case ValueKind.Int: TakeBytes(4); break;
            case ValueKind.Double: TakeBytes(8); break;
            case ValueKind.Bool: ReadBool(); break;
            case ValueKind.Text: ReadUtf8Text(); break;
            case ValueKind.Vector: TakeBytes(12); break;
            case ValueKind.Bytes: ReadBytes(); break;
            default: MarkAsFailed(); break;
        }
    }

    public Value[] ReadValues()
    {
        var values = new Value[ReadByte()];
        for (var i = 0; i < values.Length && !HasFailed; i++) values[i] = ReadValue();
        return values;
    }

    public string[] ReadKeys()
    {
        var keys = new string[ReadByte()];
        for (var i = 0; i < keys.Length && !HasFailed; i++) keys[i] = ReadKey();
        return keys;
    }

    public Dictionary<string, Value> ReadProperties(int maxCount = Protocol.MaxRoomProperties)
    {
        var count = ReadUInt16();
        if (count > maxCount) MarkAsFailed();
        var properties = new Dictionary<string, Value>(HasFailed ? 0 : count);
        for (; count > 0 && !HasFailed; count--) properties[ReadKey()] = ReadValue();
        return properties;
    }

    public void MarkAsFailed() => HasFailed = true;

    private ReadOnlySpan<byte> TakeBytes(int length)
    {
        if (HasFailed || length > _bytes.Length - Position)
        {
            MarkAsFailed();
            return default;
        }
        Position += length;
        return _bytes.Slice(Position - length, length);
    }
}
