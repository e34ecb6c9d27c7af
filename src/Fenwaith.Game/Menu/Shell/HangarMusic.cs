namespace Fenwaith.Game;

/// <summary>Plays the menu's music, which continues where it stopped. Players without music hear the hangar instead.</summary>
public sealed partial class HangarMusic : Component
{
    private const float FadeInSeconds = 2;
    private const string AmbientSoundPath = "SOUNDS/Hangar";

    private static float _playbackPositionSeconds;

    static HangarMusic() => GameHost.GameStarting += static () => _playbackPositionSeconds = 0;

    public required Speaker Speaker { get; init; }
    public float Volume { get; init; } = 1;

    /// <summary>Plays the hangar's ambient sound. Null in scenes that have none.</summary>
    public Speaker? AmbientSpeaker { get; init; }

    public override void OnStarted() => Refresh();

    /// <summary>Starts or stops the music according to the player's settings.</summary>
    public void Refresh()
    {
        var (isMusicOn, isAudible) = (UserSettings.Instance.Options.IsMusicOn, !BotHostSettings.Current.IsActive);
        if (!isMusicOn || !isAudible) Speaker.Stop();
        else if (!Speaker.IsPlaying)
        {
            Speaker.Volume = 0;
            Speaker.Play();
            Speaker.PositionSeconds = _playbackPositionSeconds;
        }
        if (AmbientSpeaker == null) return;
        if (isMusicOn || !isAudible) AmbientSpeaker.Stop();
        else if (!AmbientSpeaker.IsPlaying)
        {
            // Loaded on first use, because most players never hear it.
            AmbientSpeaker.Sound ??= Library.Find<Sound>(AmbientSoundPath);
            AmbientSpeaker.Play();
        }
    }

    public override void OnFrame()
    {
        if (!Speaker.IsPlaying) return;
        Speaker.Volume = Math.Min(Speaker.Volume + Volume * Clock.Delta / FadeInSeconds, Volume);
        _playbackPositionSeconds = Speaker.PositionSeconds;
    }
}
