using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class AnnouncerTests
{
    private static AudioController AddAnnouncer()
    {
        Scenes.Root.Add(Announcer.Build());
        return AudioController.Instance!;
    }

    [Fact]
    public void Every_voice_has_a_recording_for_every_announcement()
    {
        using var game = GameHost.Start(new GameOptions { Assemblies = [typeof(Announcer).Assembly] });
        var audioLists = AddAnnouncer().AudioLists;
        Assert.Equal(AudioController.Voices, audioLists.Select(static list => list.Voice));
        foreach (var list in audioLists)
            foreach (var announcement in Enum.GetValues<Announcement>())
                Assert.All(
                    list.Groups[announcement].Recordings, static clip => Assert.InRange(Library.Find<Sound>(clip)?.Seconds ?? 0, 0.8f, 3));
        Assert.Equal(72, Library.Find<Sound>(Recordings.HangarMusicPath)!.Seconds, tolerance: 0.01f);
    }

    [Fact]
    public void Visible_enemy_is_not_announced_again_when_another_one_is_destroyed()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        var voiceSpeaker = AddAnnouncer().AudioLists[0].VoiceSpeaker;
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var visibleEnemy = battlefield.AddVehicle(Tanks.Bertha, 520, isMine: false, isTeamA: false);
        var destroyedEnemy = battlefield.AddVehicle(Tanks.Bertha, 480, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, visibleEnemy, destroyedEnemy);
        foreach (var listener in IBattleListener.All) listener.OnVehiclesChanged(GameManager.Instance!.Vehicles.All);
        battlefield.Advance(3);
        visibleEnemy.IsSpotted = destroyedEnemy.IsSpotted = true;
        battlefield.Advance(0.1);
        Assert.Contains("EnemySighted", Assert.Single(voiceSpeaker.ExtraVoices).Sound.Name, StringComparison.Ordinal);
        battlefield.Advance(6);
        destroyedEnemy.Explode();
        battlefield.Advance(0.1);
        Assert.False(voiceSpeaker.IsPlaying);
    }

    [Theory]
    [InlineData(Announcement.WeAreHitLoaded, Announcement.hpLeft50, true)]
    [InlineData(Announcement.hpLeft50, Announcement.hpLeft30, true)]
    [InlineData(Announcement.hpLeft30, Announcement.VehicleScoreIs70Loaded, false)]
    [InlineData(Announcement.FriendlyFlagStolen, Announcement.hpLeft30, false)]
    [InlineData(Announcement.hpLeft30, Announcement.FriendlyFlagStolen, true)]
    public void More_urgent_announcement_interrupts_a_less_urgent_one(
        Announcement firstAnnouncement, Announcement nextAnnouncement, bool isInterrupted)
    {
        using var game = GameHost.Start(new GameOptions { Assemblies = [typeof(Announcer).Assembly] });
        var audioList = AddAnnouncer().AudioLists[0];
        game.Advance(0.1);
        audioList.Play(firstAnnouncement);
        audioList.Play(nextAnnouncement);
        Assert.Contains($"{(isInterrupted ? nextAnnouncement : firstAnnouncement)}",
            Assert.Single(audioList.VoiceSpeaker.ExtraVoices).Sound.Name, StringComparison.Ordinal);
    }

    [Fact]
    public void Repeated_announcement_becomes_a_short_signal_and_the_battle_result_interrupts_it()
    {
        using var game = GameHost.Start(new GameOptions { Assemblies = [typeof(Announcer).Assembly] });
        var announcer = AddAnnouncer();
        var voiceSpeaker = announcer.AudioLists[0].VoiceSpeaker;
        var signalSpeaker = announcer.AudioLists[0].SignalSpeaker;
        game.Advance(0.1);

        announcer.Play(Announcement.EnemySightedLoaded);
        game.Advance(3);
        Assert.False(voiceSpeaker.IsPlaying);
        announcer.Play(Announcement.EnemySightedLoaded); // the voice has just made this announcement, so only a short signal plays
        Assert.True(signalSpeaker.IsPlaying && !voiceSpeaker.IsPlaying);
        game.Advance(1.2);
        announcer.Play(Announcement.EnemySightedLoaded);
        Assert.True(voiceSpeaker.IsPlaying);
        announcer.Play(Announcement.Victory);
        Assert.Contains("Victory", Assert.Single(voiceSpeaker.ExtraVoices).Sound.Name, StringComparison.Ordinal);
        game.Advance(3);
        UserSettings.Instance.IsVoiceMesagesEnabled = false;
        announcer.Play(Announcement.FriendlyFlagStolen);
        Assert.True(signalSpeaker.IsPlaying && !voiceSpeaker.IsPlaying);
    }
}
