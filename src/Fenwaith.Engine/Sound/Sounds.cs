namespace Fenwaith.Engine;

/// <summary>Keeps the time of all that sounds, so that the game can ask for it without a sound device.</summary>
internal static class Sounds
{
    private static double _last;

    public static readonly List<Speaker> Speakers = [];

    /// <summary>Sounds run in real time, also while the game stands still.</summary>
    public static void Advance()
    {
        var seconds = Clock.SinceStart - _last;
        _last = Clock.SinceStart;
        for (var i = 0; i < Speakers.Count; i++) Speakers[i].Advance(seconds);
    }

    public static void Fill(Stage stage) => stage.Speakers.AddRange(Speakers);

    public static void Reset()
    {
        Speakers.Clear();
        _last = 0;
        Speaker.MasterVolume = 1;
    }
}
