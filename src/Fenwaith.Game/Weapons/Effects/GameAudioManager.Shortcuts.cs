namespace Fenwaith.Game;

// Shortcuts for each announcement.
public sealed partial class GameAudioManager
{
    public void PlayAudioLetsGo() => Announce(Announcement.LetsGo);
    public void PlayAudioVictoryRandom() => Announce(Announcement.Victory);
    public void PlayAudioDefeatRandom() => Announce(Announcement.Defeat);
    public void PlayAudioVictoryCaptureFlag() => Announce(Announcement.VictoryVoiceWithFlag);
    public void PlayAudioDefeatCaptureFlag() => Announce(Announcement.DefeatVoiceWithFlag);
    public void PlayAudioOurFlagStolenVoiceRandom() => Announce(Announcement.FriendlyFlagStolen);
    public void PlayAudioTankStolenEnemyflag() => Announce(Announcement.EnemyFlagStolen);
    public void PlayAudioWereHit() => Announce(Announcement.WeAreHitLoaded);
    public void PlayAudioEnemySighted() => Announce(Announcement.EnemySightedLoaded);
    public void PlayAudioTankScoreIs70() => Announce(Announcement.VehicleScoreIs70Loaded);
    public void PlayAudioHpLeft60() => Announce(Announcement.hpLeft50);
    public void PlayAudioHpLeft30() => Announce(Announcement.hpLeft30);
    public void PlayAudioKilledEnemyVoiceRandom() => Announce(Announcement.KilledEnemy);
}
