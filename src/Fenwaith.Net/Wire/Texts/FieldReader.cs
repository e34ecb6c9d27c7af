namespace Fenwaith.Net;

/// <summary>Reads the fields of an untrusted text. An invalid one sets <see cref="HasFailed"/>, and is read as empty.</summary>
public sealed class FieldReader(string? text, string separator = Separator.Field)
{
    private readonly string[] _fields = Records.Split(text, separator);
    private int _position;

    public bool HasFailed { get; private set; }
    public int RemainingFields => _fields.Length - _position;

    public string ReadText()
    {
        if (RemainingFields > 0) return _fields[_position++];
        HasFailed = true;
        return "";
    }

    public int ReadInt(int min = int.MinValue, int max = int.MaxValue)
    {
        var isNumber = int.TryParse(ReadText(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number);
        return Validate(isNumber && number >= min && number <= max, number);
    }

    public float ReadFloat(float min = float.MinValue, float max = float.MaxValue)
    {
        var isNumber = float.TryParse(ReadText(), NumberStyles.Float, CultureInfo.InvariantCulture, out var number);
        return Validate(isNumber && number >= min && number <= max, number);
    }

    /// <summary>Reads "True" or "False".</summary>
    public bool ReadBool() => Validate(bool.TryParse(ReadText(), out var value), value);

    private T Validate<T>(bool isValid, T value) where T : struct
    {
        HasFailed |= !isValid;
        return isValid ? value : default;
    }
}
