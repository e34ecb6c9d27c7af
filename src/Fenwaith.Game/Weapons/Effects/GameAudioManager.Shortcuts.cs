namespace Fenwaith.Game;

// Shortcuts for each announcement. New code uses the announcer directly.
public sealed partial class GameAudioManager
{
    public void PlayAudioBattleStartVoiceRandom() => BattleAnnouncer.AnnounceStart();
    public void PlayAudioLetsGo() => BattleAnnouncer.Announce(Announcement.LetsGo);
    public void PlayAudioVictoryRandom() => BattleAnnouncer.Announce(Announcement.Victory);
    public void PlayAudioDefeatRandom() => BattleAnnouncer.Announce(Announcement.Defeat);
    public void PlayAudioVictoryCaptureFlag() => BattleAnnouncer.Announce(Announcement.VictoryVoiceWithFlag);
    public void PlayAudioDefeatCaptureFlag() => BattleAnnouncer.Announce(Announcement.DefeatVoiceWithFlag);
    public void PlayAudioOurFlagStolenVoiceRandom() => BattleAnnouncer.Announce(Announcement.FriendlyFlagStolen);
    public void PlayAudioTankStolenEnemyflag() => BattleAnnouncer.Announce(Announcement.EnemyFlagStolen);
    public void PlayAudioWereHit() => BattleAnnouncer.Announce(Announcement.WeAreHitLoaded);
    public void PlayAudioEnemySighted() => BattleAnnouncer.Announce(Announcement.EnemySightedLoaded);
    public void PlayAudioTankScoreIs70() => BattleAnnouncer.Announce(Announcement.VehicleScoreIs70Loaded);
    public void PlayAudioHpLeft60() => BattleAnnouncer.Announce(Announcement.hpLeft50);
    public void PlayAudioHpLeft30() => BattleAnnouncer.Announce(Announcement.hpLeft30);
    public void PlayAudioKilledEnemyVoiceRandom() => BattleAnnouncer.Announce(Announcement.KilledEnemy);
}
