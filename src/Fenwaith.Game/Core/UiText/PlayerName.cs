namespace Fenwaith.Game;

/// <summary>Prepares players' names for display on all screens.</summary>
public static class PlayerName
{
    /// <summary>Escapes text markup, so that a player's name can't change the colour of the text around it.</summary>
    public static string EscapeMarkup(string name) => RichText.Escape(name);
}
