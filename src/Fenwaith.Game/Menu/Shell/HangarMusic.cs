namespace Fenwaith.Game;

/// <summary>The hangar's music, for players who want it. It comes softly, and goes on where the last screen has left it.</summary>
public sealed class HangarMusic : Component
{
    private const float SecondsToFull = 2;

    private static float _second;

    static HangarMusic() => GameHost.Fresh += static () => _second = 0;

    public required Speaker Speaker { get; init; }
    public float Volume { get; init; } = 1;

    public override void Started() => Refresh();

    /// <summary>The player may have switched it.</summary>
    public void Refresh()
    {
        if (!UserSettings.Instance.IsMusic || MenuAiManager.IsActiveAI) Speaker.Stop();
        else if (!Speaker.IsPlaying)
        {
            Speaker.Volume = 0;
            Speaker.Play();
            Speaker.Second = _second;
        }
    }

    public override void Frame()
    {
        if (!Speaker.IsPlaying) return;
        Speaker.Volume = Math.Min(Speaker.Volume + Volume * Clock.Delta / SecondsToFull, Volume);
        _second = Speaker.Second;
    }
}
