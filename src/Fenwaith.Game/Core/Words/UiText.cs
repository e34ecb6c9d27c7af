namespace Fenwaith.Game;

/// <summary>
/// All texts that the game shows, in one file per group of screens. Leave 40 % more room on the screen for the Russian texts.
/// </summary>
public static partial class UiText
{
    public static readonly Phrase Resume   = new("Resume",        "Продолжить");
    public static readonly Phrase Quit     = new("Quit",          "Выйти");
    public static readonly Phrase Continue = new("Continue",      "Дальше");
    public static readonly Phrase Back     = new("Back",          "Назад");
}
