namespace Fenwaith.Game;

/// <summary>Events that the announcer comments on.</summary>
public enum Announcement
{
    AccountManagement, Options, Welcome, NewAchievement, SelectVehicle, ScreenshotTaken, UpgradeComplete, CompareVehicle,
    CommCenter, Shopping, ThankYou, Statistics, Congratulations, SystemMessage,
    LetsGo, EnemyFlagStolen, FriendlyFlagStolen, FlagReturned, MoveFlagFromVehicleToVehicle,
    EnemyFlagCaptured, FriendFlagCaptured, Victory, VictoryVoiceWithFlag, DefeatVoiceWithFlag, Defeat,
    Start, WeAreHitLoaded, EnemySightedLoaded, VehicleScoreIs70Loaded, hpLeft50, hpLeft30, KilledEnemy,
    AsteroidsIncoming, MeteorStormIncoming, OurBaseStolenStart, EnemyBaseStolenStart,
}
