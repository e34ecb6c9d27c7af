using System.Buffers.Binary;

namespace Fenwaith.Net;

/// <summary>Writes records one after another into a reusable buffer.</summary>
internal sealed class WireWriter(int capacity = 256)
{
    private byte[] _bytes = new byte[capacity];

    public int Length { get; private set; }
    public ReadOnlySpan<byte> WrittenBytes => _bytes.AsSpan(0, Length);

    public void Clear()
    {
        Length = 0;
        // Free the memory after a single long message. Most are shorter than a few datagrams.
        if (_bytes.Length > 4 * Protocol.MaxUnreliableBytes) _bytes = new byte[capacity];
    }

    /// <summary>Replaces everything by the beginning of a record: its kind, and the ids that it is about.</summary>
    public WireWriter BeginRecord(RecordKind kind, ReadOnlySpan<int> ids)
    {
        Clear();
        WriteKind(kind);
        foreach (var id in ids) WriteInt(id);
        return this;
    }

    public void WriteKind(RecordKind kind) => WriteByte((byte)kind);
    public void WriteByte(byte value) => AppendSpace(1)[0] = value;
    public void WriteBool(bool value) => WriteByte(value ? (byte)1 : (byte)0);
    public void WriteUInt16(int value) => BinaryPrimitives.WriteUInt16LittleEndian(AppendSpace(2), (ushort)value);
    public void WriteInt(int value) => BinaryPrimitives.WriteInt32LittleEndian(AppendSpace(4), value);
    public void WriteLong(long value) => BinaryPrimitives.WriteInt64LittleEndian(AppendSpace(8), value);
    public void WriteFloat(float value) => BinaryPrimitives.WriteSingleLittleEndian(AppendSpace(4), value);
    public void WriteDouble(double value) => BinaryPrimitives.WriteDoubleLittleEndian(AppendSpace(8), value);

    /// <summary>Writes complete records or values. Unlike <see cref="WriteBytes"/>, adds no length.</summary>
    public void Append(ReadOnlySpan<byte> bytes) => bytes.CopyTo(AppendSpace(bytes.Length));

    public void WriteText(string text)
    {
        var length = Encoding.UTF8.GetByteCount(text);
        if (length > Protocol.MaxTextBytes) throw new ArgumentException($"A text of {length} bytes is too long to send.");
        WriteUInt16(length);
        Encoding.UTF8.GetBytes(text, AppendSpace(length));
    }

    public void WriteBytes(ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length > Protocol.MaxTextBytes) throw new ArgumentException($"{bytes.Length} bytes are too many to send.");
        WriteUInt16(bytes.Length);
        Append(bytes);
    }

    public void WriteVector(Vector3 value)
    {
        WriteFloat(value.X);
        WriteFloat(value.Y);
        WriteFloat(value.Z);
    }

    public void WriteRotation(Quaternion value)
    {
        WriteVector(new(value.X, value.Y, value.Z));
        WriteFloat(value.W);
    }

    public void WriteValue(Value value)
    {
        WriteByte((byte)value.Kind);
        switch (value.Kind)
        {
            case ValueKind.Int: WriteInt(value.Int); break;
            case ValueKind.Double: WriteDouble(value.Double); break;
            case ValueKind.Bool: WriteBool(value.Bool); break;
            case ValueKind.Text: WriteText(value.Text); break;
            case ValueKind.Vector: WriteVector(value.Vector); break;
            case ValueKind.Bytes: WriteBytes(value.Bytes); break;
            default: throw new ArgumentException("A value without a kind can't be sent.");
        }
    }

    public void WriteValues(ReadOnlySpan<Value> values)
    {
        WriteByte(checked((byte)values.Length));
        foreach (var value in values) WriteValue(value);
    }

    public void WriteKeys(IReadOnlyList<string> keys)
    {
        WriteByte(checked((byte)keys.Count));
        foreach (var key in keys) WriteText(key);
    }

    public void WriteProperties(IReadOnlyDictionary<string, Value> properties)
    {
        WriteUInt16(properties.Count);
        foreach (var (key, value) in properties)
        {
            WriteText(key);
            WriteValue(value);
        }
    }

    private Span<byte> AppendSpace(int length)
    {
        if (Length + length > _bytes.Length) Array.Resize(ref _bytes, Math.Max(2 * _bytes.Length, Length + length));
        Length += length;
        return _bytes.AsSpan(Length - length, length);
    }
}
