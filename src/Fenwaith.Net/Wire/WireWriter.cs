using System.Buffers.Binary;
using System.Text;

namespace Fenwaith.Net;

/// <summary>Writes records one after another into a reusable buffer.</summary>
internal sealed class WireWriter(int capacity = 256)
{
    private byte[] _bytes = new byte[capacity];

    public int Length { get; private set; }
    public ReadOnlySpan<byte> Written => _bytes.AsSpan(0, Length);

    public void Clear()
    {
        Length = 0;
        // Free the memory after a single long message.
        if (_bytes.Length > 4 * Protocol.MaxUnreliableBytes) _bytes = new byte[capacity];
    }

    public void Record(RecordKind record) => Byte((byte)record);
    public void Byte(byte value) => AppendSpace(1)[0] = value;
    public void Bool(bool value) => Byte(value ? (byte)1 : (byte)0);
    public void Short(int value) => BinaryPrimitives.WriteUInt16LittleEndian(AppendSpace(2), (ushort)value);
    public void Int(int value) => BinaryPrimitives.WriteInt32LittleEndian(AppendSpace(4), value);
    public void Long(long value) => BinaryPrimitives.WriteInt64LittleEndian(AppendSpace(8), value);
    public void Float(float value) => BinaryPrimitives.WriteSingleLittleEndian(AppendSpace(4), value);
    public void Double(double value) => BinaryPrimitives.WriteDoubleLittleEndian(AppendSpace(8), value);
    public void Raw(ReadOnlySpan<byte> bytes) => bytes.CopyTo(AppendSpace(bytes.Length));

    public void Text(string text)
    {
        var length = Encoding.UTF8.GetByteCount(text);
        if (length > Protocol.MaxTextBytes) throw new ArgumentException($"A text of {length} bytes is too long to send.");
        Short(length);
        Encoding.UTF8.GetBytes(text, AppendSpace(length));
    }

    public void Bytes(ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length > Protocol.MaxTextBytes) throw new ArgumentException($"{bytes.Length} bytes are too many to send.");
        Short(bytes.Length);
        Raw(bytes);
    }

    public void Vector(Vector3 value)
    {
        Float(value.X);
        Float(value.Y);
        Float(value.Z);
    }

    public void Rotation(Quaternion value)
    {
        Vector(new(value.X, value.Y, value.Z));
        Float(value.W);
    }

    public void Value(Value value)
    {
        Byte((byte)value.Kind);
        switch (value.Kind)
        {
            case ValueKind.Int: Int(value.Int); break;
            case ValueKind.Double: Double(value.Double); break;
            case ValueKind.Bool: Bool(value.Bool); break;
            case ValueKind.Text: Text(value.Text); break;
            case ValueKind.Vector: Vector(value.Vector); break;
            case ValueKind.Bytes: Bytes(value.Bytes); break;
            default: throw new ArgumentException("A value without a kind can't be sent.");
        }
    }

    public void Values(ReadOnlySpan<Value> values)
    {
        Byte(checked((byte)values.Length));
        foreach (var value in values) Value(value);
    }

    public void Keys(IReadOnlyList<string> keys)
    {
        Byte(checked((byte)keys.Count));
        foreach (var key in keys) Text(key);
    }

    public void Properties(IReadOnlyDictionary<string, Value> properties)
    {
        Short(properties.Count);
        foreach (var (key, value) in properties)
        {
            Text(key);
            Value(value);
        }
    }

    private Span<byte> AppendSpace(int length)
    {
        if (Length + length > _bytes.Length) Array.Resize(ref _bytes, Math.Max(2 * _bytes.Length, Length + length));
        Length += length;
        return _bytes.AsSpan(Length - length, length);
    }
}
