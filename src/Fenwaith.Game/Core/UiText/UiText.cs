namespace Fenwaith.Game;

/// <summary>All text that the game shows. Russian needs up to 40 % more space on the screen.</summary>
public static partial class UiText
{
    public static readonly Phrase Resume = new("Resume", "Продолжить");
    public static readonly Phrase Quit = new("Quit", "Выйти");
    public static readonly Phrase Continue = new("Continue", "Дальше");
    public static readonly Phrase Back = new("Back", "Назад");
}
