using System.Buffers.Binary;
using System.Text;
using System.Text.Unicode;

namespace Fenwaith.Net;

/// <summary>
/// Reads records from an untrusted sender. An invalid value sets <see cref="HasFailed"/>, and everything after it is read as empty, so
/// callers can read a whole record before checking for errors.
/// </summary>
internal ref struct WireReader(ReadOnlySpan<byte> bytes)
{
    private readonly ReadOnlySpan<byte> _bytes = bytes;

    public int Position { get; private set; }
    public bool HasFailed { get; private set; }
    public readonly bool IsAtEnd => HasFailed || Position == _bytes.Length;

    /// <summary>The bytes from the given position up to the current one.</summary>
    public readonly ReadOnlySpan<byte> GetBytesSince(int position) => _bytes[position..Position];

    public byte Byte() => TakeBytes(1) is [var value] ? value : (byte)0;
    public int Short() => TakeBytes(2) is { Length: 2 } bytes ? BinaryPrimitives.ReadUInt16LittleEndian(bytes) : 0;
    public int Int() => TakeBytes(4) is { Length: 4 } bytes ? BinaryPrimitives.ReadInt32LittleEndian(bytes) : 0;
    public long Long() => TakeBytes(8) is { Length: 8 } bytes ? BinaryPrimitives.ReadInt64LittleEndian(bytes) : 0;
    public float Float() => TakeBytes(4) is { Length: 4 } bytes ? BinaryPrimitives.ReadSingleLittleEndian(bytes) : 0;
    public double Double() => TakeBytes(8) is { Length: 8 } bytes ? BinaryPrimitives.ReadDoubleLittleEndian(bytes) : 0;

    public bool Bool()
    {
        var value = Byte();
        if (value > 1) MarkAsFailed();
        return value == 1;
    }

    public string Text(int maxLength = Protocol.MaxTextBytes)
    {
        var text = Utf8Text(maxLength);
        return HasFailed ? "" : Encoding.UTF8.GetString(text);
    }

    /// <summary>
    /// Reads a string without decoding it, for callers that only pass it on. Fails if it isn't valid UTF-8, because no receiver could read
    /// it.
    /// </summary>
    public ReadOnlySpan<byte> Utf8Text(int maxLength = Protocol.MaxTextBytes)
    {
        var text = Bytes(maxLength);
        if (!Utf8.IsValid(text)) MarkAsFailed();
        return text;
    }

    /// <summary>Reads a property's key, which must not be empty or too long.</summary>
    public string Key()
    {
        var key = Text(4 * Protocol.MaxKeyLength);
        if (key.Length is 0 or > Protocol.MaxKeyLength) MarkAsFailed();
        return key;
    }

    public ReadOnlySpan<byte> Bytes(int maxLength = Protocol.MaxTextBytes)
    {
        var length = Short();
        if (length > maxLength) MarkAsFailed();
        return TakeBytes(length);
    }

    public Vector3 Vector() => new(Float(), Float(), Float());
    public Quaternion Rotation() => new(Float(), Float(), Float(), Float());

    public Value Value()
    {
        switch ((ValueKind)Byte())
        {
            case ValueKind.Int: return Int();
            case ValueKind.Double: return Double();
            case ValueKind.Bool: return Bool();
            case ValueKind.Text: return Text();
            case ValueKind.Vector: return Vector();
            case ValueKind.Bytes: return Bytes().ToArray();
            default:
                MarkAsFailed();
                return default;
        }
    }

    /// <summary>Skips a value after checking that it is valid.</summary>
    public void SkipValue()
    {
        switch ((ValueKind)Byte())
        {
            case ValueKind.Int: TakeBytes(4); break;
            case ValueKind.Double: TakeBytes(8); break;
            case ValueKind.Bool: Bool(); break;
            case ValueKind.Text: Utf8Text(); break;
            case ValueKind.Vector: TakeBytes(12); break;
            case ValueKind.Bytes: Bytes(); break;
            default: MarkAsFailed(); break;
        }
    }

    public Value[] Values()
    {
        var values = new Value[Byte()];
        for (var i = 0; i < values.Length && !HasFailed; i++) values[i] = Value();
        return values;
    }

    public string[] Keys()
    {
        var keys = new string[Byte()];
        for (var i = 0; i < keys.Length && !HasFailed; i++) keys[i] = Key();
        return keys;
    }

    public Dictionary<string, Value> Properties(int maxLength = Protocol.MaxRoomProperties)
    {
        var count = Short();
        if (count > maxLength) MarkAsFailed();
        var properties = new Dictionary<string, Value>(HasFailed ? 0 : count);
        for (; count > 0 && !HasFailed; count--) properties[Key()] = Value();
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
