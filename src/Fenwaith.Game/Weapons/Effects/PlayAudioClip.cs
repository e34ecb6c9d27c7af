namespace Fenwaith.Game;

/// <summary>A pooled sound that plays at a position.</summary>
public sealed class PlayAudioClip : OptimBehaviour
{
    private Speaker? _speaker;
    private Routine? _deactivation;

    public void Setup(Vector3 position, Sound clip)
    {
        _speaker ??= Node.Get<Speaker>();
        if (_speaker != null) _speaker.Sound = clip;
        Node.Position = position;
        Node.IsOn = true;
    }

    public void PlayOneShot(float volume, float pitch)
    {
        if (_speaker is not { Sound: { } clip } speaker) return;
        speaker.Volume = volume;
        speaker.Pitch = pitch;
        speaker.Play();
        _deactivation?.Stop(); // the pool may have reused this sound before it ended
        var seconds = clip.Seconds / MathF.Max(pitch, 0.1f);
        _deactivation = Begin(DeactivateSceneNodeInSecs(seconds));
    }
}
