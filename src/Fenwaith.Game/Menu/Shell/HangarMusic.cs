namespace Fenwaith.Game;

/// <summary>
/// The hangar's music, for players who have music turned on. It fades in and continues where the previous screen stopped. Other players
/// hear the hangar's ambient sound.
/// </summary>
public sealed class HangarMusic : Component
{
    private const float SecondsToFull = 2;
    private const string HallSound = "SOUNDS/Hangar";

    private static float _second;

    static HangarMusic() => GameHost.Fresh += static () => _second = 0;

    public required Speaker Speaker { get; init; }
    public float Volume { get; init; } = 1;

    /// <summary>Plays the ambient sound, in scenes that have one.</summary>
    public Speaker? musicAmbient { get; init; }

    public override void Started() => Refresh();

    /// <summary>Starts or stops the music according to the player's settings.</summary>
    public void Refresh()
    {
        var (isMusic, isHeard) = (UserSettings.Instance.IsMusic, !MenuAiManager.IsActiveAI);
        if (!isMusic || !isHeard) Speaker.Stop();
        else if (!Speaker.IsPlaying)
        {
            Speaker.Volume = 0;
            Speaker.Play();
            Speaker.Second = _second;
        }
        if (musicAmbient == null) return;
        if (isMusic || !isHeard) musicAmbient.Stop();
        else if (!musicAmbient.IsPlaying)
        {
            musicAmbient.Sound ??= Library.Find<Sound>(HallSound); // loaded only now, since most players never hear it
            musicAmbient.Play();
        }
    }

    public override void Frame()
    {
        if (!Speaker.IsPlaying) return;
        Speaker.Volume = Math.Min(Speaker.Volume + Volume * Clock.Delta / SecondsToFull, Volume);
        _second = Speaker.Second;
    }
}
