namespace Fenwaith.Engine;

/// <summary>Input, layout and drawing order of all widgets.</summary>
internal static class Widgets
{
    /// <summary>Hands pointer and keyboard to the widgets, against the layout last drawn.</summary>
    public static void Handle() { }

    /// <summary>Makes the layout.</summary>
    public static void Arrange() { }

    public static void Fill(Stage stage) { }

    public static void Reset() { }
}
