namespace Fenwaith.Game;

/// <summary>The one place where names that players chose become texts of the screen.</summary>
public static class PlayerName
{
    /// <summary>Letter by letter: marks in a name colour nothing.</summary>
    public static string Shown(string name) => RichText.Escape(name);
}
