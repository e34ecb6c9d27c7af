namespace Fenwaith.Game;

/// <summary>Prepares players' names for display. All screens use it.</summary>
public static class PlayerName
{
    /// <summary>Escapes markup, so that a name can't change the colour of texts.</summary>
    public static string EscapeMarkup(string name) => RichText.Escape(name);
}
