namespace Fenwaith.Game;

/// <summary>Reads the fields of a stat text one by one.</summary>
internal sealed class SettingsReader(string? text, char delimiter)
{
    private readonly string[] _pieces = (text ?? "").Split(delimiter);
    private int _next;

    public int Count => _pieces.Length;

    public int Whole() => int.Parse(Next(), NumberStyles.Integer, CultureInfo.InvariantCulture);
    public float Real() => float.Parse(Next(), NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture);
    public bool Switch() => bool.Parse(Next());

    /// <summary>Two decimals, as every player's game writes them.</summary>
    public static string Write(float value) => NumberFormatter.Fixed(value, 2, CultureInfo.InvariantCulture);

    /// <summary>Texts come from other players, so nothing in them may stop the game.</summary>
    public bool Try(string label, Action read)
    {
        try
        {
            read();
            return true;
        }
        catch (Exception error) when (error is FormatException or OverflowException)
        {
            FWDebug.LogError(error.Message + label + text);
            return false;
        }
    }

    private string Next() => _next < _pieces.Length ? _pieces[_next++] : throw new FormatException($"There are only {_pieces.Length} fields.");
}
