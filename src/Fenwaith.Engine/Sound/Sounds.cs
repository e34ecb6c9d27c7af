namespace Fenwaith.Engine;

/// <summary>Keeps the time of all that sounds, so that the game can ask for it without a sound device.</summary>
internal static class Sounds
{
    public static void Advance() { }
    public static void Fill(Stage stage) { }
    public static void Reset() { }
}
