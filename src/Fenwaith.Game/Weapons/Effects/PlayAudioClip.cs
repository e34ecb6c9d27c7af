namespace Fenwaith.Game;

/// <summary>A sound at a place, lent by a pool until it has been heard.</summary>
public sealed class PlayAudioClip : OptimBehaviour
{
    private Speaker? _speaker;
    private Routine? _end;

    public void Setup(Vector3 pointToPlayAt, Sound clip)
    {
        _speaker ??= Node.Get<Speaker>();
        if (_speaker != null) _speaker.Sound = clip;
        Node.Position = pointToPlayAt;
        Node.IsOn = true;
    }

    public void PlayOneShot(float volume, float pitch)
    {
        if (_speaker is not { Sound: { } clip } speaker) return;
        speaker.Volume = volume;
        speaker.Pitch = pitch;
        speaker.Play();
        _end?.Stop(); // the pool may take it back early
        _end = Begin(DeactivateSceneNodeInSecs(clip.Seconds / MathF.Max(pitch, 0.1f))); // a slowed sound takes longer
    }
}
