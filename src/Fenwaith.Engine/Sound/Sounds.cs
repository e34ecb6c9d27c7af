namespace Fenwaith.Engine;

/// <summary>
/// Keeps track of each sound's playback position. This also works without a sound device, because game code depends on when sounds end.
/// </summary>
internal static class Sounds
{
    private const float DuckSeconds = 0.1f, RecoverSeconds = 0.5f;

    public static readonly List<Speaker> Speakers = [];

    private static readonly Speaker _globalSpeaker = new(); // belongs to no scene, so that its sounds continue when the scene changes
    private static float _ducking; // how far other sounds are lowered for speech, 0 to 1

    /// <summary>Advances all sounds. They play in real time, even while the game is paused.</summary>
    public static void Advance()
    {
        var isSpoken = false;
        for (var i = 0; i < Speakers.Count; i++)
        {
            Speakers[i].Advance(Clock.RealDelta);
            isSpoken |= Speakers[i] is { PlaysSpeech: true, IsPlaying: true, IsMuted: false };
        }
        _ducking = Math.Clamp(
            _ducking + (float)Clock.RealDelta / (isSpoken ? DuckSeconds : -RecoverSeconds), 0, 1);
    }

    /// <summary>Plays a sound without a position in the world. It continues when the scene changes.</summary>
    public static void PlayGlobally(Sound? sound)
    {
        if (sound != null) _globalSpeaker.Extra.Add(new(sound, volume: 1, pitch: 1));
    }

    /// <summary>Returns the fraction of its volume that a speaker keeps while speech is playing.</summary>
    public static float DuckedVolume(Speaker speaker) =>
        speaker.PlaysSpeech ? 1 : float.Lerp(1, speaker.VolumeDuringSpeech, _ducking);

    public static void Fill(Stage stage) => stage.Speakers.AddRange(Speakers);

    public static void Reset()
    {
        Speakers.Clear();
        _globalSpeaker.Stop();
        Speakers.Add(_globalSpeaker);
        _ducking = 0;
        Speaker.MasterVolume = 1;
    }
}
