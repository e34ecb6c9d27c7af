namespace Fenwaith.Game;

/// <summary>Plays the sounds of a battle, at a position or at the camera.</summary>
public sealed partial class GameAudioManager(PoolManager pools)
{
    public const string PlayAudioClipTemplatePath = "Audio/PlayAudioClip";
    private const string GunLoadedPath = "Audio/Guns/GunLoaded_short";

    private static GameAudioManager? _instance;
    private Sound? _gunLoadedSound;
    private PlayerCamera? _playerCamera;

    static GameAudioManager() => GameHost.GameStarting += static () => _instance = null;

    public static GameAudioManager Instance => _instance ??= new(PoolManager.Instance);

    /// <summary>Called at the start of each battle.</summary>
    public void Setup(PlayerCamera? playerCamera)
    {
        _playerCamera = playerCamera;
        _gunLoadedSound = Library.Find<Sound>(GunLoadedPath);
        if (_gunLoadedSound == null) Log.Error($"LoadClip failed: {GunLoadedPath}");
    }

    /// <param name="pitch">Factor for the pitch, or null to vary it a little at random.</param>
    public void PlayAudioClipAtPoint(Sound? clip, Vector3 position, float volume = 1, float? pitch = null)
    {
        var actualPitch = pitch ?? Dice.NextFloat(0.8f, 1.2f);
        if (clip == null)
        {
            Log.Error("PlayAudioClipAtPoint failed: clip is not defined.");
            return;
        }
        if (pools.GetPooledAudioClip() is not { } pooledClip)
        {
            Log.Error("PlayAudioClipAtPoint failed: pooled clip is null.");
            return;
        }
        pooledClip.Setup(position, clip);
        pooledClip.PlayOneShot(volume, actualPitch);
    }

    /// <param name="pitch">Factor for the pitch, or null to vary it a little at random.</param>
    public void PlayAudioClipAtCamera(Sound? clip, float volume = 1, float? pitch = null)
    {
        var actualPitch = pitch ?? Dice.NextFloat(0.9f, 1.1f);
        if (_playerCamera.OrNull()?.Node.Get<Speaker>() is not { } speaker) return;
        speaker.Pitch = actualPitch;
        speaker.Volume = volume;
        speaker.PlayOnce(clip);
    }

    public void PlayAudioGunLoaded() => PlayAudioClipAtCamera(_gunLoadedSound);
}
