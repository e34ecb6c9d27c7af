namespace Fenwaith.Game;

/// <summary>The announcer, who comments on battles and menus in the voice that the player has selected.</summary>
public sealed partial class AudioController : Component, IRegistered
{
    /// <summary>The voices that the player can choose, as they appear in the names of the sound files.</summary>
    public static readonly ImmutableArray<string> Voices = ["EN", "RUS", "DE", "male", "female"];
    public static AudioController? Instance => Registry<AudioController>.NewestComponent;

    /// <summary>The announcer's sounds, one list for each voice.</summary>
    public required IReadOnlyList<AnnouncerVoice> AudioLists { get; init; }

    public void Play(Announcement announcement)
    {
        var options = UserSettings.Instance.Options;
        AudioLists.FirstOrDefault(list => list.Voice == options.VoiceLanguage)?.Play(announcement, options.IsAnnouncerOn);
    }
}

public enum Announcement
{
    AccountManagement, Options, Welcome, NewAchievement, SelectVehicle, ScreenshotTaken, UpgradeComplete, CompareVehicle,
    CommCenter, Shopping, ThankYou, Statistics, Congratulations, SystemMessage,
    LetsGo, EnemyFlagStolen, FriendlyFlagStolen, FlagReturned, MoveFlagFromVehicleToVehicle,
    EnemyFlagCaptured, FriendFlagCaptured, Victory, VictoryVoiceWithFlag, DefeatVoiceWithFlag, Defeat,
    Start, WeAreHitLoaded, EnemySightedLoaded, VehicleScoreIs70Loaded, hpLeft50, hpLeft30, KilledEnemy,
    AsteroidsIncoming, MeteorStormIncoming, OurBaseStolenStart, EnemyBaseStolenStart,
}
