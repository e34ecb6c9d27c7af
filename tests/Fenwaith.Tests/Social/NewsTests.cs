using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>What others do reaches a player who is anywhere in the hangar, and is news only as long as it is true.</summary>
public sealed class NewsTests
{
    private const string Mira = "Mira";

    [Fact]
    public void A_mate_who_agrees_or_is_ready_is_news_until_the_platoon_ends()
    {
        using var game = Open();
        PlatoonController.TakeInvitation(Mira, AppConstant.VersionCommCenter);
        PlatoonController.Accept();
        var before = News(ActualChatPanel.Platoon);
        PlatoonController.SetMateReady(true);
        Assert.Equal(before + 1, News(ActualChatPanel.Platoon));
        PlatoonController.Leave();
        Assert.Equal(0, News(ActualChatPanel.Platoon));
    }

    [Fact]
    public void A_mate_stays_one_when_the_list_of_blocked_players_has_no_room_for_him()
    {
        using var game = Open();
        PlatoonController.TakeInvitation(Mira, AppConstant.VersionCommCenter);
        PlatoonController.Accept();
        for (var number = 0; number < UserRelations.MaxBlacklist; number++) UserRelations.AddToBlacklist($"Troll{number}");
        UserRelations.AddToBlacklist(Mira);
        Assert.Equal(Mira, PlatoonController.PlatoonFriendName);
        UserRelations.RemoveFromBlacklist("Troll0");
        UserRelations.AddToBlacklist(Mira);
        Assert.Equal("", PlatoonController.PlatoonFriendName);
    }

    [Fact]
    public void Whoever_comes_too_late_for_an_invitation_reads_whose_it_was()
    {
        using var game = Open();
        PlatoonController.TakeInvitation(Mira, AppConstant.VersionCommCenter);
        game.Advance(31);
        PlatoonController.Frame();
        Assert.Equal(("", 1), (PlatoonController.PlatoonFriendName, News(ActualChatPanel.Platoon)));
        Assert.Equal(Words.WantsPlatoon.With(Mira), Assert.Single(RequestController.NoticesOf(ActualChatPanel.Platoon)).Content);
    }

    /// <summary>A letter may lie there for days.</summary>
    [Fact]
    public void The_mark_of_news_moves_while_an_invitation_waits_and_is_calm_until_the_next_one()
    {
        using var game = Open();
        Scenes.Root.Add(MessagesScreen.Button());
        var ring = Scenes.Find("Ring")!;
        for (var times = 0; times < 2; times++)
        {
            game.Advance(1);
            Assert.False(ring.IsLive);
            PlatoonController.TakeInvitation(Mira, AppConstant.VersionCommCenter);
            game.Advance(29);
            Assert.True(ring.IsLive);
            game.Advance(2);
            PlatoonController.Frame();
        }
        Assert.Equal(1, NotificationController.AllNews); // whoever comes too late still sees the mark
    }

    [Fact]
    public void Members_hear_of_their_clan_their_rank_and_of_wars_that_end_and_nothing_of_it_outlasts_the_clan()
    {
        using var game = Open();
        TakeClan(ClanRoles.Soldier);
        TakeClan(ClanRoles.Commander);
        string[] told = [Words.YouAreInClan.With("Foxes"), Words.YourRankIs.With(Words.Commander)];
        Assert.Equal(told, RequestController.NoticesOf(ActualChatPanel.Clan).Select(static line => line.Content));

        TakeWar(WarStates.Processing);
        RequestController.PasteSystemMessage(Words.WarIsCountedNow, ActualChatPanel.BrigadeBattle);
        TakeWar(WarStates.VictoryInvited, enemy: "---"); // that clan was disbanded meanwhile
        TakeWar(WarStates.VictoryInvited, enemy: "---");
        var notice = Assert.Single(RequestController.NoticesOf(ActualChatPanel.BrigadeBattle));
        Assert.Equal(Words.WarIsOver.With("WLF", Words.Defeat), notice.Content);
        Assert.Equal(3, NotificationController.AllNews);

        ClanManager.SetClanList(Answers.NoClan);
        Assert.Equal(0, NotificationController.AllNews);
        Assert.Empty(RequestController.NoticesOf(ActualChatPanel.Clan)); // the next clan's chat begins without them
    }

    [Theory]
    [InlineData(WarStates.VictoryChallenger, "#5fd9a4")]
    [InlineData(WarStates.VictoryInvited, "#ff5f52")]
    [InlineData(WarStates.Draw, "#ffcb4d")]
    public void A_wars_end_has_the_colour_of_its_result(string status, string color)
    {
        using var game = Open();
        TakeClan(ClanRoles.Soldier);
        TakeWar(WarStates.Processing);
        TakeWar(status);
        var notice = Assert.Single(RequestController.NoticesOf(ActualChatPanel.BrigadeBattle));
        Assert.StartsWith($"<color={color}>", notice.GetMessage(), StringComparison.Ordinal);
    }

    [Fact]
    public void Whoever_comes_back_from_a_battle_into_another_clan_reads_nothing_of_the_last_one()
    {
        using var game = Open();
        TakeClan(ClanRoles.Commander);
        TakeWar(WarStates.Processing);
        ClanManager.Add(new(Mira, "we should disband"));
        UserSettings.Instance.LastOrderInBrigadeLeaderBoard = 7;
        ClanManager.SetClanList($"Wolves*#%#*WLF*#%#*0*%&%*{ChatManager.OwnName}*#%#*{ClanRoles.Soldier}*%&%*");
        Assert.Empty(ClanManager.Messages);
        Assert.Empty(BrigadeBattlesController.Wars);
        Assert.Equal(Words.YouAreInClan.With("Wolves"), Assert.Single(RequestController.NoticesOf(ActualChatPanel.Clan)).Content);
        Assert.Equal(0, UserSettings.Instance.LastOrderInBrigadeLeaderBoard);
    }

    [Fact]
    public void An_invitation_is_answered_once_the_player_is_in_that_clan()
    {
        using var game = Open();
        var words = NoteText.ClanInvites.With("Foxes");
        NotificationController.PasteNotifications(
            $"{Mira}*#%#*2026-12-23 19:10:00*#%#*{NoteCodes.ClanInvitation}*#%#*{words}*#%#*7*#%#*0*#%#*0*%&%*");
        TakeClan(ClanRoles.Soldier);
        Phrase? result = null;
        ClanManager.Answer(NotificationController.Notes[0], isWelcome: true, told => result = told);
        Assert.Equal(Words.YouAreMember, result);
        Assert.Empty(NotificationController.Notes);
    }

    [Fact]
    public void A_deleted_letter_stays_away_though_an_inbox_on_its_way_still_has_it()
    {
        using var game = Open();
        var inbox = $"{Mira}*#%#*2026-12-23 19:10:00*#%#*{NoteCodes.Private}*#%#*hello*#%#*7*#%#*0*#%#*0*%&%*";
        NotificationController.PasteNotifications(inbox);
        NotificationController.DeleteMessage(NotificationController.Notes[0]);
        NotificationController.PasteNotifications(inbox);
        Assert.Empty(NotificationController.Notes);
    }

    [Fact]
    public void No_host_fills_the_players_files_with_letters_to_all()
    {
        using var game = Open();
        string[] numbers = [new('7', 100_000), .. Enumerable.Range(1, 2000).Select(static number => $"{number}")];
        var inbox = Records.List(numbers.Select(static number =>
            Records.Join(Separator.Field, Mira, "2026-12-23 19:10:00", NoteCodes.FromServer, "hello", number)));
        NotificationController.PasteNotifications(inbox);
        NotificationController.SetAsEmpty(ActualChatPanel.Notification);
        Assert.InRange(Preferences.Text(StaticIdentifiers.message_id_is_view_pref_key).Length, 1000, 5000);
        NotificationController.PasteNotifications(inbox);
        Assert.Equal(500, NotificationController.Notes.Count(static note => !note.IsNew)); // more than any inbox has
    }

    private static GameHost Open()
    {
        var game = GameHost.Start();
        Scenes.Root.Add(TestGame.BackEnd());
        return game;
    }

    private static int News(ActualChatPanel tab) => NotificationController.NewsOf(tab);
    private static void TakeClan(int rank) => ClanManager.SetClanList($"Foxes*#%#*FOX*#%#*0*%&%*{ChatManager.OwnName}*#%#*{rank}*%&%*");

    private static void TakeWar(string status, string enemy = "WLF") =>
        BrigadeBattlesController.SetWars($"FOX*#%#*{enemy}*#%#*2026-01-05 18:00:00*#%#*Room*#%#*Modern*#%#*1*#%#*{status}*%&%*");
}
