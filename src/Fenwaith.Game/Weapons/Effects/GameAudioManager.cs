namespace Fenwaith.Game;

/// <summary>Plays the sounds of a battle, at a position or at the camera, and the announcer's voice if the player has enabled it.</summary>
public sealed partial class GameAudioManager
{
    private const string ResourceDir = "Audio/";
    private const string PlayAudioClipTemplate = "PlayAudioClip", Clip_GunLoaded = "Guns/GunLoaded_short";
    public const string PlayAudioClipTemplatePath = ResourceDir + PlayAudioClipTemplate;

    private static GameAudioManager? _instance;
    private Sound? audioGunLoaded;
    private PlayerCamera? playerCamera;

    static GameAudioManager() => GameHost.GameStarting += static () => _instance = null;

    public static GameAudioManager Instance => _instance ??= new();

    /// <summary>Called at the start of each battle.</summary>
    public void Setup(PlayerCamera? playerCamera)
    {
        this.playerCamera = playerCamera;
        audioGunLoaded = LoadClip(Clip_GunLoaded);
    }

    public void PlayAudioClipAtPoint(Sound? clip, Vector3 position) =>
        PlayAudioClipAtPoint(clip, position, 1, Dice.NextFloat(0.8f, 1.2f));

    public void PlayAudioClipAtPoint(Sound? clip, Vector3 position, float volume, float pitch)
    {
        if (clip == null)
        {
            Log.Error("PlayAudioClipAtPoint failed: clip is not defined.");
            return;
        }
        if (PoolManager.Instance.GetPooledAudioClip() is not { } pooledClip)
        {
            Log.Error("PlayAudioClipAtPoint failed: pooled clip is null.");
            return;
        }
        pooledClip.Setup(position, clip);
        pooledClip.PlayOneShot(volume, pitch);
    }

    public void PlayAudioClipAtCamera(Sound? clip, float volume = 1) =>
        PlayAudioClipAtCamera(clip, Dice.NextFloat(0.9f, 1.1f), volume);

    public void PlayAudioClipAtCamera(Sound? clip, float pitch, float volume)
    {
        if (playerCamera.OrNull()?.Node.Get<Speaker>() is not { } speaker) return;
        speaker.Pitch = pitch;
        speaker.Volume = volume;
        speaker.PlayOnce(clip);
    }

    public void PlayAudioGunLoaded() => PlayAudioClipAtCamera(audioGunLoaded);

    /// <summary>Announces the start of the battle. Unlike the other announcements, it plays before the battle has started.</summary>
    public void PlayAudioBattleStartVoiceRandom()
    {
        if (UserSettings.Instance.IsVoiceMesagesEnabled) AudioController.Instance?.PlayStart();
    }

    /// <summary>Lets the announcer speak, unless the player has disabled voices or the battle hasn't started.</summary>
    public static void Announce(Announcement announcement)
    {
        if (!UserSettings.Instance.IsVoiceMesagesEnabled || GameManager.Instance is not { IsGameStarted: true }) return;
        AudioController.Instance?.Play(announcement);
    }

    private static Sound? LoadClip(string clipName)
    {
        var clip = Library.Find<Sound>(ResourceDir + clipName);
        if (clip == null) Log.Error($"LoadClip failed: {ResourceDir}{clipName}");
        return clip;
    }
}
