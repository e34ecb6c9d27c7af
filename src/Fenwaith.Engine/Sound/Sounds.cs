namespace Fenwaith.Engine;

/// <summary>Keeps track of the playback of all sounds, even without a sound device.</summary>
internal static class Sounds
{
    private const float DuckingAttackSeconds = 0.1f, DuckingReleaseSeconds = 0.5f;

    public static readonly List<Speaker> Speakers = [];

    /// <summary>A speaker that isn't part of any scene, so its sounds continue when the scene changes.</summary>
    private static readonly Speaker _globalSpeaker = new();
    private static float _duckingAmount; // how much other sounds are muted while speech is playing, 0 to 1

    /// <summary>Advances all sounds. They play in real time, even while the game is paused.</summary>
    public static void Advance()
    {
        var isSpeechPlaying = false;
        for (var i = 0; i < Speakers.Count; i++)
        {
            Speakers[i].Advance(Clock.RealDelta);
            isSpeechPlaying |= Speakers[i] is { PlaysSpeech: true, IsPlaying: true, IsMuted: false };
        }
        // Other sounds get quieter while somebody speaks, and then louder again.
        var duckingSeconds = isSpeechPlaying ? DuckingAttackSeconds : -DuckingReleaseSeconds;
        _duckingAmount = Math.Clamp(_duckingAmount + (float)Clock.RealDelta / duckingSeconds, 0, 1);
    }

    /// <summary>Plays a sound without a position in the world. It continues when the scene changes.</summary>
    public static void PlayGlobally(Sound? sound)
    {
        if (sound != null) _globalSpeaker.ExtraVoices.Add(new(sound, volume: 1, pitch: 1));
    }

    public static float GetDuckedVolume(Speaker speaker) =>
        speaker.PlaysSpeech ? 1 : float.Lerp(1, speaker.VolumeDuringSpeech, _duckingAmount);

    public static void AddToStage(Stage stage) => stage.Speakers.AddRange(Speakers);

    public static void Reset()
    {
        Speakers.Clear();
        _globalSpeaker.Stop();
        Speakers.Add(_globalSpeaker);
        _duckingAmount = 0;
        Speaker.MasterVolume = 1;
    }
}
