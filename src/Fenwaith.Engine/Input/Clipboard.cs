namespace Fenwaith.Engine;

/// <summary>What was copied last: the system's own where there is a window, else a text in memory.</summary>
internal static class Clipboard
{
    private static string _text = "";

    public static string Text
    {
        get => GameHost.Running?.Platform?.Clipboard ?? _text;
        set
        {
            _text = value;
            GameHost.Running?.Platform?.Clipboard = value;
        }
    }

    public static void Reset() => _text = "";
}
