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
        using var game = GameHost.Start(new GameOptions { Content = [typeof(Announcer).Assembly] });
        var lists = AddAnnouncer().AudioLists;
        Assert.Equal(OptionsList.Voices, lists.Select(static list => list.LanguageIndicator));
        foreach (var list in lists)
            foreach (var what in Enum.GetValues<Announcement>())
                Assert.All(
                    list.Groups[what].Samples, static clip => Assert.InRange(Library.Find<Sound>(clip)?.Seconds ?? 0, 0.8f, 3));
        Assert.Equal(72, Library.Find<Sound>(Recordings.HangarMusic)!.Seconds, tolerance: 0.01f);
    }

    [Fact]
    public void Visible_enemy_is_not_announced_again_when_another_one_is_destroyed()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var voice = AddAnnouncer().AudioLists[0].MainSource;
        var own = field.AddVehicle(Tanks.Mosquito);
        var seen = field.AddVehicle(Tanks.Bertha, 520, isMine: false, isTeamA: false);
        var lost = field.AddVehicle(Tanks.Bertha, 480, isMine: false, isTeamA: false);
        field.Begin(own, seen, lost);
        HudMiniMap.Instance!.RefreshTankList();
        field.Advance(3);
        seen.IsSpotted = lost.IsSpotted = true;
        field.Advance(0.1);
        Assert.Contains("EnemySighted", Assert.Single(voice.Extra).Sound.Name, StringComparison.Ordinal);
        field.Advance(6);
        lost.DestroyTank();
        field.Advance(0.1);
        Assert.False(voice.IsPlaying);
    }

    [Theory]
    [InlineData(Announcement.WeAreHitLoaded, Announcement.hpLeft50, true)]
    [InlineData(Announcement.hpLeft50, Announcement.hpLeft30, true)]
    [InlineData(Announcement.hpLeft30, Announcement.VehicleScoreIs70Loaded, false)]
    [InlineData(Announcement.FriendlyFlagStolen, Announcement.hpLeft30, false)]
    [InlineData(Announcement.hpLeft30, Announcement.FriendlyFlagStolen, true)]
    public void More_urgent_announcement_interrupts_a_less_urgent_one(
        Announcement spoken, Announcement next, bool isNextHeard)
    {
        using var game = GameHost.Start(new GameOptions { Content = [typeof(Announcer).Assembly] });
        var voice = AddAnnouncer().AudioLists[0];
        game.Advance(0.1);
        voice.Play(spoken);
        voice.Play(next);
        Assert.Contains($"{(isNextHeard ? next : spoken)}",
            Assert.Single(voice.MainSource.Extra).Sound.Name, StringComparison.Ordinal);
    }

    [Fact]
    public void Repeated_announcement_becomes_a_short_signal_and_the_battle_result_interrupts_it()
    {
        using var game = GameHost.Start(new GameOptions { Content = [typeof(Announcer).Assembly] });
        var announcer = AddAnnouncer();
        var voice = announcer.AudioLists[0].MainSource;
        var signals = announcer.AudioLists[0].SignalSource;
        game.Advance(0.1);

        announcer.PlayEnemySightedLoaded();
        game.Advance(3);
        Assert.False(voice.IsPlaying);
        announcer.PlayEnemySightedLoaded(); // too soon to repeat the announcement, so only a short signal plays
        Assert.True(signals.IsPlaying && !voice.IsPlaying);
        game.Advance(1.2);
        announcer.PlayEnemySightedLoaded();
        Assert.True(voice.IsPlaying);
        announcer.PlayVictory();
        Assert.Contains("Victory", Assert.Single(voice.Extra).Sound.Name, StringComparison.Ordinal);
        game.Advance(3);
        UserSettings.Instance.IsVoiceMesagesEnabled = false;
        announcer.PlayFriendlyFlagStolen();
        Assert.True(signals.IsPlaying && !voice.IsPlaying);
    }
}
