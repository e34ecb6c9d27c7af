namespace Fenwaith.Game;

/// <summary>The announcer's voice.</summary>
public sealed class AudioController : Component
{
    /// <summary>None where a scene has no announcer.</summary>
    public static AudioController? Instance => Scenes.Find<AudioController>("AudioManager");

    public void PlayhpLeft30() => StillToCome.Tell(nameof(AudioController));
    public void PlayhpLeft50() => StillToCome.Tell(nameof(AudioController));
    public void PlayWeAreHitLoaded() => StillToCome.Tell(nameof(AudioController));
}
