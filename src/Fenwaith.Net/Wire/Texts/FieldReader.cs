namespace Fenwaith.Net;

/// <summary>
/// Reads the fields of an untrusted text. A missing or invalid field sets <see cref="HasFailed"/> and is read as an empty value, so callers
/// can read a whole record before checking for errors.
/// </summary>
public sealed class FieldReader(string? text, string separator = Separator.Field)
{
    private readonly string[] _fields = Records.Split(text, separator);
    private int _position;

    public bool HasFailed { get; private set; }

    /// <summary>The number of fields that haven't been read yet.</summary>
    public int Left => _fields.Length - _position;

    public string Text()
    {
        if (Left > 0) return _fields[_position++];
        HasFailed = true;
        return "";
    }

    public int Int(int least = int.MinValue, int most = int.MaxValue)
    {
        var isNumber = int.TryParse(Text(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number);
        return Check(isNumber && number >= least && number <= most, number);
    }

    public float Float(float least = float.MinValue, float most = float.MaxValue)
    {
        var isNumber = float.TryParse(Text(), NumberStyles.Float, CultureInfo.InvariantCulture, out var number);
        return Check(isNumber && number >= least && number <= most, number);
    }

    /// <summary>Reads "True" or "False".</summary>
    public bool Bool() => Check(bool.TryParse(Text(), out var value), value);

    private T Check<T>(bool isSound, T value) where T : struct
    {
        HasFailed |= !isSound;
        return isSound ? value : default;
    }
}
