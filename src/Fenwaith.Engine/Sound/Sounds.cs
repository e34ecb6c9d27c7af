namespace Fenwaith.Engine;

/// <summary>Keeps the time of all that sounds, so that the game can ask for it without a sound device.</summary>
internal static class Sounds
{
    public static readonly List<Speaker> Speakers = [];

    /// <summary>Sounds run in real time, also while the game stands still.</summary>
    public static void Advance()
    {
        for (var i = 0; i < Speakers.Count; i++) Speakers[i].Advance(Clock.RealDelta);
    }

    public static void Fill(Stage stage) => stage.Speakers.AddRange(Speakers);

    public static void Reset()
    {
        Speakers.Clear();
        Speaker.MasterVolume = 1;
    }
}
