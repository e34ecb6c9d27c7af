namespace Fenwaith.Net;

public enum ValueKind : byte { None, Int, Double, Bool, Text, Vector, Bytes }

/// <summary>A room property's value, or an argument of a remote call. 1, 1.0 and "1" are different values.</summary>
public readonly struct Value : IEquatable<Value>
{
    // Only one of these is used, depending on the kind.
    private readonly long _bits; // an integer, a double or a Boolean
    private readonly Vector3 _vector;
    private readonly object? _textOrBytes;

    private Value(ValueKind kind, long bits = 0, Vector3 vector = default, object? textOrBytes = null)
    {
        Kind = kind;
        _bits = bits;
        _vector = vector;
        _textOrBytes = textOrBytes;
    }

    public ValueKind Kind { get; }

    // Each of these is zero, false or empty if the value is of another kind.
    public int Int => Kind == ValueKind.Int ? (int)_bits : 0;
    public double Double => Kind == ValueKind.Double ? BitConverter.Int64BitsToDouble(_bits) : 0;
    public bool Bool => Kind == ValueKind.Bool && _bits != 0;
    public string Text => _textOrBytes as string ?? "";
    public Vector3 Vector => _vector;
    public byte[] Bytes => _textOrBytes as byte[] ?? [];

    /// <summary>The approximate number of bytes that the value takes in a message.</summary>
    internal int Size => Kind switch
    {
        ValueKind.Text => 3 + System.Text.Encoding.UTF8.GetByteCount(Text), // the kind, the length and the text
        ValueKind.Bytes => 3 + Bytes.Length,
        _ => 13, // the kind and a vector, which is the longest of the others
    };

    public static implicit operator Value(int value) => new(ValueKind.Int, value);
    public static implicit operator Value(double value) => new(ValueKind.Double, BitConverter.DoubleToInt64Bits(value));
    public static implicit operator Value(bool value) => new(ValueKind.Bool, value ? 1 : 0);
    public static implicit operator Value(string value) => new(ValueKind.Text, textOrBytes: value);
    public static implicit operator Value(Vector3 value) => new(ValueKind.Vector, vector: value);
    public static implicit operator Value(byte[] value) => new(ValueKind.Bytes, textOrBytes: value);

    public bool Equals(Value other)
    {
        if (Kind != other.Kind || _bits != other._bits || _vector != other._vector) return false;
        return _textOrBytes is byte[] bytes
            ? bytes.AsSpan().SequenceEqual(other.Bytes)
            : Equals(_textOrBytes, other._textOrBytes);
    }

    public override bool Equals(object? other) => other is Value value && Equals(value);

    public override int GetHashCode()
    {
        // Arrays with equal contents have different hash codes, but equal lengths.
        var textOrBytesHash = _textOrBytes is byte[] bytes ? bytes.Length : _textOrBytes?.GetHashCode();
        return HashCode.Combine(Kind, _bits, _vector, textOrBytesHash);
    }

    public static bool operator ==(Value left, Value right) => left.Equals(right);
    public static bool operator !=(Value left, Value right) => !left.Equals(right);

    /// <summary>The value as text, independent of the system's language.</summary>
    public override string ToString() => Kind switch
    {
        ValueKind.Int => Int.ToString(CultureInfo.InvariantCulture),
        ValueKind.Double => Double.ToString(CultureInfo.InvariantCulture),
        ValueKind.Bool => Bool ? "True" : "False",
        ValueKind.Vector => string.Create(CultureInfo.InvariantCulture, $"{_vector.X} {_vector.Y} {_vector.Z}"),
        ValueKind.Bytes => $"{Bytes.Length} bytes",
        _ => Text,
    };
}
