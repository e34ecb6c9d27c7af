namespace Fenwaith.Engine;

/// <summary>The system clipboard. Without a window, copied text is only kept in memory.</summary>
internal static class Clipboard
{
    private static string _text = "";

    public static string Text
    {
        get => GameHost.Current?.Platform?.Clipboard ?? _text;
        set
        {
            _text = value;
            GameHost.Current?.Platform?.Clipboard = value;
        }
    }

    public static void Reset() => _text = "";
}
