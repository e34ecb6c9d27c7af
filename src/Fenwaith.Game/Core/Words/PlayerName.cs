namespace Fenwaith.Game;

/// <summary>Prepares names that players have chosen for the screen. All screens use it.</summary>
public static class PlayerName
{
    /// <summary>Escapes markup, so that a name can't change colours.</summary>
    public static string Shown(string name) => RichText.Escape(name);
}
