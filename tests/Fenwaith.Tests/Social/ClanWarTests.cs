using System.IO;
using System.Threading.Tasks;
using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;
using static Fenwaith.Tests.MatchActions;

namespace Fenwaith.Tests;

/// <summary>
/// Tests two clans from their founding to the end of a war. The first two players are the generals, and the others join the two clans
/// alternately.
/// </summary>
[Trait("Category", "Slow")]
public sealed class ClanWarTests
{
    private static readonly string[] _clanNames = ["Iron Wolves", "Red Foxes"], _clanTags = ["IW", "RF"];

    [Theory]
    [InlineData(12, true, "VictoryChallenger", "IW 30, RF 0")]
    [InlineData(3, false, "ForfeitInvited", "IW 30, RF 0")]
    [ExpectsErrors("DeleteClan.php error:403", Ports.ConnectionRefusedText)]
    public void Clan_war_has_one_result_for_both_clans(
        int playerCount, bool doBothClansFight, string expectedStatus, string expectedRanking)
    {
        using var games = new MenuGames(playerCount);
        for (var clanIndex = 0; clanIndex < 2; clanIndex++)
        {
            var leader = games[clanIndex];
            games.AdvanceUntil("the clan has been founded", () =>
            {
                if (!leader.Evaluate(HasClan)) leader.Invoke(FoundClan, (_clanNames[clanIndex], _clanTags[clanIndex]));
                games.Advance(0.5);
                return leader.Evaluate(HasClan);
            });
            for (var i = clanIndex + 2; i < playerCount; i += 2) JoinClan(leader, games[i], games.Names[i], isInvited: i % 4 < 2);
        }

        games[0].Invoke(PromoteToCommander, games.Names[2]);
        games.AdvanceUntil("all members see the same clan", () =>
        {
            var clanState = games[0].Evaluate(DescribeClan);
            return clanState.Contains($"{games.Names[2]} {ClanRoles.Commander}")
                && GetMembers(0).All(member => member.Evaluate(DescribeClan) == clanState);
        });
        games[0].Invoke(MenuGames.RemoveCannon);
        games[playerCount - 1].Invoke(TryTakeOverClan); // soldiers can't manage the clan
        games[2].Invoke(TryTakeOverClan); // a commander can't change the members' ranks

        games[0].Invoke(DeclareWar, _clanNames[1]);
        games.AdvanceUntil("all players know about the war", () =>
            games.AllGames.All(static game => game.Evaluate(GetWarStatus) == "NotStarted"));
        if (!doBothClansFight)
        {
            games.RestartServer();
            games.AdvanceUntil("all players are in the menu again", games.AreAllInMenu);
        }
        for (var i = 0; i < playerCount; i++)
        {
            if (i % 2 == 1 && !doBothClansFight) continue;
            var officer = i % 2 == 0 && playerCount > 3 ? 2 : i % 2; // if the clan has a commander, they choose the team
            games[officer].Invoke(AddToTeam, games.Names[i]);
        }
        var fighters = games.AllGames.Where((_, i) => doBothClansFight || i % 2 == 0).ToArray();
        games.AdvanceUntil("both teams are complete", () => fighters.All(game => game.Evaluate(CountTeam) == (playerCount + 1) / 2));

        if (!doBothClansFight) games.FormPlatoon(0, 1); // a platoon of two friends from different clans
        games.ChangeDatabase("UPDATE clan_war SET starts_at = CAST(strftime('%s', 'now') AS INTEGER)");
        foreach (var game in games.AllGames) game.Invoke(ReloadClan);
        if (!doBothClansFight)
        {
            games.AdvanceUntil("the platoon has ended", () => !games[1].Evaluate(PlatoonActions.IsInSyncedPlatoon));
            // The friend doesn't wait for the general, who is in the battle of the clan war.
            Assert.Equal("", games[1].Evaluate(PlatoonActions.GetTeammate));
        }
        games.AdvanceUntil("the battle has begun", () => fighters.All(static game => game.Evaluate(IsFighting)));
        Assert.True(games[0].Evaluate(MenuGames.HasCannon)); // the general had removed the cannon, and the game put it back without asking

        if (doBothClansFight)
        {
            games.RestartServer();
            ReturnToMenu();
            games.AdvanceUntil("all fighters are in the lobby again", () => fighters.All(static game => game.Evaluate(IsInLobby)));
            games.AdvanceUntil("all fighters are in the battle again", () => fighters.All(static game => game.Evaluate(IsFighting)));
            games[0].Invoke(HitEnemies, 100000);
        }
        else
        {
            games.AdvanceUntil("the battle is decided", () => fighters.All(static game => game.Evaluate(IsBattleOver)));
            games.RestartServer(() => fighters.All(static game => game.Evaluate(IsResultLost)));
            // After a minute, the game stops waiting for the other clan.
            games.AdvanceUntil("the result is reported", () =>
                games[1].Evaluate(GetWarStatus) is WarStates.Processing or WarStates.ForfeitInvited);
        }

        ReturnToMenu();
        games.AdvanceUntil("all fighters are back in the menu", () => fighters.All(static game => game.Evaluate(IsInMenu)));
        // As if the other clan had had enough time to report its result.
        games.ChangeDatabase("UPDATE clan_war SET reported_at = reported_at - 100");
        games.AdvanceUntil("both clans see the result", () => games.AllGames.All(game => game.Evaluate(GetWarStatus) == expectedStatus));
        foreach (var game in games.AllGames) game.Invoke(OpenRanking);
        games.AdvanceUntil("both clans see the same ranking", () =>
            games.AllGames.All(game => game.Evaluate(DescribeRanking) == expectedRanking));

        void ReturnToMenu()
        {
            games.AdvanceUntil("all fighters see the results", () => fighters.All(static game => game.Evaluate(IsAtResults)));
            foreach (var game in fighters) game.Invoke(MenuGames.ReturnToMenu);
        }

        IEnumerable<Client> GetMembers(int clanIndex) => games.AllGames.Where((_, i) => i % 2 == clanIndex);

        void JoinClan(Client leader, Client member, string nick, bool isInvited)
        {
            if (isInvited) leader.Invoke(InviteToClan, nick);
            else member.Invoke(RequestToJoin, leader.Evaluate(GetClanName));
            var recipient = isInvited ? member : leader;
            games.AdvanceUntil("the request has arrived", () => recipient.Evaluate(HasRequest));
            recipient.Invoke(AcceptRequest);
            games.AdvanceUntil("the player is a member of the clan", () =>
                member.Evaluate(HasClan) && leader.Evaluate(DescribeClan).Contains(nick));
        }
    }

    [Theory, ExpectsErrors("UploadClanWarResult.php error")]
    [InlineData(false)]
    [InlineData(true)] // the player restarts the game
    public async Task Lost_clan_war_result_is_sent_again_from_the_hangar(bool isRestarted)
    {
        var folder = Directory.CreateTempSubdirectory("war-");
        await using var server = new TestServer();
        using var proxy = new LossyProxy(server.Port, Endpoints.UploadClanWarResult, ConnectionFault.None);
        // Loses every attempt, because the game retries immediately.
        proxy.FailNextRequest(Endpoints.UploadClanWarResult, ConnectionFault.LostRequest, isPermanent: true);
        var game = await SignedInGame.StartGame(server, dataFolder: folder.FullName, port: proxy.Port);
        await server.Execute("""
            INSERT INTO clan (id, name, name_key, tag, tag_key)
                VALUES (1, 'Iron Wolves', 'IRON WOLVES', 'IW', 'IW'), (2, 'Red Foxes', 'RED FOXES', 'RF', 'RF');
            UPDATE account SET clan_id = 1 WHERE nick = @Nick;
            INSERT INTO message (time, kind, code, from_id, to_id, text, extra)
                SELECT @now - 90, 'Roster', '', id, 1, nick, '' FROM account WHERE nick = @Nick;
            INSERT INTO clan_war (challenger_id, invited_id, starts_at, room, era, map, status)
                VALUES (1, 2, @now - 60, 'battle', 'WW2', 1, 'NotStarted')
            """, new { SignedInGame.Nick, now = DateTimeOffset.UtcNow.ToUnixTimeSeconds() });

        TeamPlay.War = new() { ClanTag = "IW", RoomName = "battle", Team = 1 };
        GameStats.Instance.GameIsOver(GameResultEnum.Victory, elapsedTime: 60, avgFps: 60);
        BackEndManager.Instance!.WarReports.ReportResult();
        await game.AdvanceUntil(IsResultLost);

        proxy.FailNextRequest(Endpoints.UploadClanWarResult, ConnectionFault.None);
        TeamPlay.War = null;
        if (isRestarted)
        {
            game.Dispose();
            game = await SignedInGame.StartGame(server, dataFolder: folder.FullName, port: proxy.Port);
        }
        else Scenes.Load(AppConstant.SceneMainMenu);
        await game.AdvanceUntil(IsResultReported);
        ReloadClan();
        await game.AdvanceUntil(static () => Social.Instance.Wars.Team.Players.Count == 1);
        // The game requests the data of the war only after it has received the team.
        await game.AdvanceUntil(static () => Social.Instance.Wars.Schedule.UndecidedWar != null);
        await server.Execute("UPDATE clan_war SET reported_at = 1"); // as if the other clan had had enough time to report its result
        await game.AdvanceUntil(static () => Social.Instance.Wars.Team.Players.Count == 0); // the next war has a new team
        game.Dispose();
        folder.Delete(recursive: true);

        bool IsResultReported() => server.GetRow<string>("SELECT challenger_report FROM clan_war").GetAwaiter().GetResult() != "";
    }

    [Fact]
    public async Task Clan_war_team_can_be_chosen_at_once_and_an_empty_team_is_reported()
    {
        await using var server = new TestServer();
        using var game = await SignedInGame.StartGame(server);
        await server.Execute("""
            INSERT INTO clan (id, name, name_key, tag, tag_key) VALUES (1, 'Iron Wolves', 'IRON WOLVES', 'IW', 'IW');
            UPDATE account SET clan_id = 1, clan_role = 2 WHERE nick = @Nick
            """, new { SignedInGame.Nick });
        ReloadClan();
        await game.AdvanceUntil(HasClan);
        var tabs = ChatPanelController.Instance!.Tabs;
        var (clanPage, warPage) = (tabs[ActualChatPanel.Clan].Content, tabs[ActualChatPanel.BrigadeBattle].Content);
        ChatPanelController.Instance.Open(ActualChatPanel.Clan);
        ClickButton(clanPage, UiText.DeclareWar);
        await game.AdvanceUntil(() => IsTextShown(UiText.NoOpponents));
        var searchField = warPage.Find("Opponents")!.Find("Entry")!.Get<TextFieldOutline>()!.Entry;
        searchField.Text = "x"; // the player has typed a name, but hasn't started the search yet
        game.Host.Advance(0.5);
        Assert.False(IsTextShown(UiText.ClanNotFound));
        searchField.Submitted!();
        await game.AdvanceUntil(() => IsTextShown(UiText.ClanNotFound));
        searchField.Text = "";
        searchField.Edited!();
        await game.AdvanceUntil(() => IsTextShown(UiText.NoOpponents));
        game.Press(Key.Escape); // goes back to the team without closing the messages page
        game.Host.Advance(0.5);
        Assert.True(ChatPanelController.Instance.IsOpen);
        Assert.False(IsTextShown(UiText.NoOpponents));
        ChatPanelController.Instance.Open(ActualChatPanel.Clan);
        ClickButton(clanPage, UiText.DeclareWar);
        await server.Execute("INSERT INTO clan (id, name, name_key, tag, tag_key) VALUES (2, 'Red Foxes', 'RED FOXES', 'RF', 'RF')");
        await game.AdvanceUntil(static () => Social.Instance.Wars.Declaration.Opponents.Count == 1);
        FindUserList(warPage.Find("List")!).SelectPlayer(SignedInGame.Nick);
        var opponentPage = warPage.Find("Opponents")!;
        FindUserList(opponentPage).SelectPlayer("Red Foxes [RF]");
        ClickButton(opponentPage, UiText.DeclareWar);
        await game.AdvanceUntil(() => IsTextShown(UiText.WarIsDeclared));
        ClickButton(warPage, UiText.AddToTeam);
        await game.AdvanceUntil(static () => CountTeam() == 1);

        ChatPanelController.Instance.Open(ActualChatPanel.Clan);
        ClickButton(clanPage, UiText.DeclareWar);
        await game.AdvanceUntil(() => IsTextShown(UiText.ClanHasWarAlready));

        var startTime = DateTimeOffset.UtcNow.ToUnixTimeSeconds() + WarCountdown.FinalSeconds - 10;
        await server.Execute("UPDATE clan_war SET starts_at = @soon", new { soon = (long)startTime });
        ReloadClan();
        await game.AdvanceUntil(() => IsTextShown(UiText.WarStartingSoon));
        ClickButton(warPage, UiText.RemoveFromTeam);
        await game.AdvanceUntil(() => IsTextShown(UiText.YouWereRemovedFromTeam) && IsTextShown(UiText.TeamIsEmpty));

        RequestController.RemoveSystemMessage(UiText.WarStartingSoon);
        await server.Execute("""
            INSERT INTO account (nick, nick_key, password, clan_id, clan_role) VALUES ('Wren', 'WREN', '', 1, 1);
            INSERT INTO message (time, kind, code, from_id, to_id, text, extra)
                SELECT @now, 'Roster', '', id, 1, nick, '' FROM account WHERE nick = 'Wren'
            """, new { now = DateTimeOffset.UtcNow.ToUnixTimeSeconds() });
        ReloadClan();
        // The game has received the team, to which another player has been added.
        await game.AdvanceUntil(() => !IsTextShown(UiText.TeamIsEmpty));
        ClickButton(warPage, UiText.AddToTeam);
        await game.AdvanceUntil(() => IsTextShown(UiText.WarStartingSoon));

        void ClickButton(Node page, Phrase button)
        {
            game.Host.Advance(0.5);
            var buttonWidget = page.Find(button.Name)!.Get<Button>()!;
            Assert.True(buttonWidget.IsLive, $"{button} isn't available.");
            buttonWidget.Clicked!();
        }

        static UserList FindUserList(Node page)
        {
            var userLists = new List<UserList>();
            page.GetBelow(userLists);
            return userLists[0];
        }

        bool IsTextShown(Phrase text) => ContainsText(warPage, text);
    }

    [Fact]
    public async Task Clan_search_suggests_checking_the_spelling_only_if_a_name_was_entered()
    {
        await using var server = new TestServer();
        using var game = await SignedInGame.StartGame(server);
        ChatPanelController.Instance!.Open(ActualChatPanel.Clan);
        var clanPage = ChatPanelController.Instance.Tabs[ActualChatPanel.Clan].Content;
        var textEntries = new List<TextEntry>();
        clanPage.GetBelow(textEntries);
        var searchField = textEntries.Single(static entry => entry.Hint == UiText.ClanNameOrEmpty);
        searchField.Submitted!();
        await game.AdvanceUntil(() => ContainsText(clanPage, UiText.NoClansYet));
        searchField.Text = "x";
        searchField.Submitted();
        await game.AdvanceUntil(() => ContainsText(clanPage, UiText.ClanNotFound));
    }

    private static bool ContainsText(Node node, Phrase text)
    {
        var labels = new List<Label>();
        node.GetBelow(labels);
        return labels.Exists(label => label.IsLive && label.Text.Contains(text, StringComparison.Ordinal));
    }

    [Fact]
    public async Task Clan_is_shown_while_the_server_is_unreachable()
    {
        var folder = Directory.CreateTempSubdirectory("clan-");
        await using (var server = new TestServer())
        using (var game = await SignedInGame.StartGame(server, dataFolder: folder.FullName))
        {
            await server.Execute("""
                INSERT INTO clan (id, name, name_key, tag, tag_key) VALUES (1, 'Iron Wolves', 'IRON WOLVES', 'IW', 'IW');
                UPDATE account SET clan_id = 1 WHERE nick = @Nick
                """, new { SignedInGame.Nick });
            ReloadClan();
            await game.AdvanceUntil(HasClan);
        }
        using (GameHost.Start(new() { DataFolder = folder.FullName }))
        {
            Assert.True(HasClan());
            Assert.False(Social.Instance.Clan.SendMessage("good evening"));
            Assert.Contains(Social.Instance.Notices.In(ActualChatPanel.Clan).Messages, static line => line.Content == UiText.ClanNotLoaded);
        }
        folder.Delete(recursive: true);
    }

    [Fact]
    public void Clan_war_countdown_is_correct_when_daylight_saving_time_begins()
    {
        using var game = GameHost.Start();
        using var timeZoneOverride = new TimeZoneOverride("Europe/Berlin");
        Clock.Local = new(2027, 3, 28, 1, 59, 30);
        var serverClock = new ServerClock();
        var startTime = serverClock.Now.AddMinutes(30);
        var war = new BrigadeWar("IW", "RF", startTime, "room", "modern", MapIndex: 0, WarStates.NotStarted)
        {
            OwnTag = "IW",
            ServerClock = serverClock,
        };
        Clock.Local = (Clock.Utc + TimeSpan.FromMinutes(1)).ToLocalTime(); // daylight saving time has begun: the clock shows 03:00:30
        Assert.Equal(29 * 60, war.SecondsLeft, tolerance: 1);
    }

    [Fact]
    public void Clan_war_is_kept_after_signing_in_on_another_device()
    {
        using var game = GameHost.Start();
        Scenes.Root.Add(TestGame.CreateBackEnd());
        Social.Instance.Wars.Schedule.Receive("IW*#%#*RF*#%#*2026-12-24 20:00:00*#%#*room*#%#*WW2*#%#*1*#%#*NotStarted*%&%*");
        Social.Instance.Wars.Schedule.Receive(Replies.WrongSender);
        Assert.NotNull(Social.Instance.Wars.Schedule.UndecidedWar);
    }

    [Fact]
    public async Task Clan_ranking_is_updated_when_the_player_changes_clans()
    {
        await using var server = new TestServer();
        using var game = await SignedInGame.StartGame(server);
        await server.Execute("""
            INSERT INTO clan (id, name, name_key, tag, tag_key, points)
                VALUES (1, 'Iron Wolves', 'IRON WOLVES', 'IW', 'IW', 30), (2, 'Red Foxes', 'RED FOXES', 'RF', 'RF', 20);
            UPDATE account SET clan_id = 1 WHERE nick = @Nick
            """, new { SignedInGame.Nick });
        Social.Instance.Clan.Load();
        await game.AdvanceUntil(HasClan);
        OpenRanking();
        await game.AdvanceUntil(static () => GetPoints() == "30");
        await server.Execute("UPDATE account SET clan_id = 2 WHERE nick = @Nick", new { SignedInGame.Nick });
        Social.Instance.Clan.Load();
        await game.AdvanceUntil(static () => GetPoints() == "20");

        static string GetPoints() => BrigadeStatistics.Instance!.PointsLabel.Text;
    }

    [Fact]
    public void Clan_statistics_are_shown_from_the_cache_and_cleared_when_leaving()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        var statisticsPage = BrigadeStatistics.Instance!;
        UserSettings.Instance.ShortcutClan = "IW";
        UserSettings.Instance.LastOrderInBrigadeLeaderBoard = 9;
        statisticsPage.Open();
        statisticsPage.SetStatistics(string.Join(Separator.Field, 1, 2, 3, 4, 5, 6, 7));
        statisticsPage.PasteLeaderboard(string.Join(Separator.Ranking, "4*#%#*410*%&%*", "", ""));
        statisticsPage.Close();
        statisticsPage.Open(); // the server hasn't sent new values yet
        Assert.Equal(["1", "2", "3", "4", "5", "6", "7"], GetFigures());
        Assert.True(statisticsPage.ClanRank.ArrowUp.IsOn);

        Social.Instance.Clan.Receive("Red Foxes*#%#*RF*#%#*0*%&%*Ann*#%#*2*%&%*"); // the server's response arrives while the page is open
        game.Advance(0.1);
        Assert.All(GetFigures(), static figure => Assert.Equal("", figure));
        Assert.Empty(statisticsPage.Ranking);
        Assert.False(statisticsPage.ClanRank.ArrowUp.IsOn);

        IEnumerable<string> GetFigures()
        {
            Label[] labels =
            [
                statisticsPage.VictoriesLabel, statisticsPage.DrawsLabel, statisticsPage.ForfeitsLabel, statisticsPage.DefeatsLabel,
                statisticsPage.DestroyedVehiclesLabel, statisticsPage.DamageLabel, statisticsPage.PointsLabel,
            ];
            return labels.Select(static label => label.Text);
        }
    }

    [Fact]
    public void Clan_request_notice_disappears_after_joining_a_clan_or_changing_accounts()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        ChatPanelController.Instance!.Open(ActualChatPanel.Clan);
        var clanInfos = new List<ClanInfo>();
        ChatPanelController.Instance.Tabs[ActualChatPanel.Clan].Content.GetBelow(clanInfos);
        var infoLabel = Assert.Single(clanInfos).InfoText;
        foreach (var clearAction in (Action[])[JoinAndLeaveClan, PlayerData.Clear])
        {
            clanInfos[0].ShowInfoText(UiText.ClanRequestSent, fontSize: 20);
            game.Advance(0.1);
            Assert.Equal((true, UiText.ClanRequestSent.ToString()), (infoLabel.IsLive, infoLabel.Text));
            clearAction();
            game.Advance(0.1);
            Assert.False(infoLabel.IsLive);
        }

        void JoinAndLeaveClan()
        {
            Social.Instance.Clan.Receive("Red Foxes*#%#*RF*#%#*0*%&%*Ann*#%#*2*%&%*");
            game.Advance(0.1);
            Social.Instance.Clan.Receive(Replies.NoClan);
        }
    }

    [Fact]
    public void Player_keeps_their_war_team_when_a_platoon_ends()
    {
        using var game = GameHost.Start();
        TeamPlay.War = new() { ClanTag = "", RoomName = "", Team = 2 };
        Social.Instance.Platoon.Leave();
        Assert.Equal(2, TeamPlay.TeamPlayId);
    }

    // ---- methods that run inside a player's game ----

    private static bool HasClan() => Social.Instance.Clan.IsJoined;
    private static string GetClanName() => Social.Instance.Clan.Name;
    private static string DescribeClan() =>
        string.Join(", ", Social.Instance.Clan.Members.Select(static member => $"{member.UserNick} {member.UserFunction}"));
    private static string GetWarStatus() => Social.Instance.Wars.Schedule.All.FirstOrDefault()?.Status ?? "";
    private static int CountTeam() => Social.Instance.Wars.Team.Players.Count;
    private static bool IsFighting() => GameManager.IsReady && GameManager.Instance!.IsGameStarted || IsAtResults();
    private static bool IsBattleOver() => GameManager.IsReady && IsOver();
    private static bool IsResultLost() => BackEndManager.Session.UnsentData.LostRequests.HasFlag(RetryableRequest.WarResult);
    private static bool IsInLobby() => Scenes.Name == AppConstant.SceneLobby;
    private static bool IsInMenu() => Scenes.Name == AppConstant.SceneMainMenu;
    private static string DescribeRanking() =>
        string.Join(", ", BrigadeStatistics.Instance!.Ranking.Select(static clan => $"{clan.Tag} {clan.Points}"));
    private static void OpenRanking() => BrigadeStatistics.Instance!.Open();

    private static void FoundClan((string Name, string Tag) clan)
    {
        UserManager.Instance.Wallet.SetStartBalance(2 * ClanFounding.Price, 0);
        Social.Instance.ClanActions.Founding.Found(clan.Name, clan.Tag, static _ => { });
    }

    private static void ReloadClan() => Social.Instance.Clan.Load();
    private static void InviteToClan(string nick) => Social.Instance.ClanActions.Recruiting.Invite(nick);

    private static void RequestToJoin(string clanName) =>
        BackEndManager.Instance!.Clans.Find(clanName, static clans => Social.Instance.ClanActions.Recruiting.AskToJoin(clans[0], static _ => { }));

    private static bool HasRequest() => FindRequest() != null;
    private static void AcceptRequest() => Social.Instance.ClanActions.Answers.Answer(FindRequest()!, isAccepted: true, static _ => { });
    private static NotificationMessage? FindRequest() => Social.Instance.Inbox.Notes.FirstOrDefault(IsRequest);
    private static bool IsRequest(NotificationMessage message) => message.MessageCode is NoteCodes.ClanInvitation or NoteCodes.ClanRequest;

    private static void PromoteToCommander(string nick) => Social.Instance.ClanActions.Membership.SetRole(nick, ClanRoles.Commander);

    private static void DeclareWar(string clanName) =>
        BackEndManager.Instance!.Clans.FindOpponents(clanName, static clans =>
            Social.Instance.Wars.Declaration.Declare(clans[0], static _ => { }));

    private static void AddToTeam(string nick) => Social.Instance.Wars.TeamSelection.Add(nick);

    private static void TryTakeOverClan()
    {
        var general = Social.Instance.Clan.Members.First(static member => member.IsGeneral).UserNick;
        Social.Instance.ClanActions.Membership.SetRole(ChatManager.OwnName, ClanRoles.General);
        BackEndManager.Instance!.Clans.RemoveMember(general, static _ => { });
        BackEndManager.Instance.Clans.Delete(static _ => { });
    }
}
