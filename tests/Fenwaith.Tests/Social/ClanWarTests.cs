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
    private static readonly string[] _clans = ["Iron Wolves", "Red Foxes"], _tags = ["IW", "RF"];

    [Theory]
    [InlineData(12, true, "VictoryChallenger", "IW 30, RF 0")]
    [InlineData(3, false, "ForfeitInvited", "IW 30, RF 0")]
    [ExpectsErrors("DeleteClan.php error:403", Ports.Refused)]
    public void Clan_war_has_one_result_for_both_clans(
        int players, bool doBothFight, string result, string ranking)
    {
        using var games = new MenuGames(players);
        for (var side = 0; side < 2; side++)
        {
            var leader = games[side];
            games.Until("the clan has been founded", () =>
            {
                if (!leader.Ask(HasClan)) leader.Do(FoundClan, (_clans[side], _tags[side]));
                games.Advance(0.5);
                return leader.Ask(HasClan);
            });
            for (var i = side + 2; i < players; i += 2) Join(leader, games[i], games.Names[i], isInvited: i % 4 < 2);
        }

        games[0].Do(Promote, games.Names[2]);
        games.Until("all members see the same clan", () =>
        {
            var clan = games[0].Ask(Clan);
            return clan.Contains($"{games.Names[2]} {ClanRoles.Commander}")
                && Members(0).All(member => member.Ask(Clan) == clan);
        });
        games[0].Do(MenuGames.RemoveCannon);
        games[players - 1].Do(TrySeizeClan); // soldiers can't manage the clan
        games[2].Do(TrySeizeClan); // a commander can't change the members' ranks

        games[0].Do(DeclareWar, _clans[1]);
        games.Until("all players know about the war", () =>
            games.All.All(static game => game.Ask(War) == "NotStarted"));
        if (!doBothFight)
        {
            games.RestartServer();
            games.Until("all players are in the menu again", games.AreAllInMenu);
        }
        for (var i = 0; i < players; i++)
        {
            if (i % 2 == 1 && !doBothFight) continue;
            var officer = i % 2 == 0 && players > 3 ? 2 : i % 2; // the commander chooses the team, if there is one
            games[officer].Do(Choose, games.Names[i]);
        }
        var fighters = games.All.Where((_, i) => doBothFight || i % 2 == 0).ToArray();
        games.Until("both teams are complete", () => fighters.All(game => game.Ask(CountTeam) == (players + 1) / 2));

        if (!doBothFight) games.FormPlatoon(0, 1); // two friends in different clans
        games.Change("UPDATE clan_war SET starts_at = CAST(strftime('%s', 'now') AS INTEGER)");
        foreach (var game in games.All) game.Do(ReloadClan);
        if (!doBothFight)
        {
            games.Until("the platoon has ended", () => !games[1].Ask(Platoons.IsInSyncedPlatoon));
            // The friend doesn't wait, because the other player is in a battle.
            Assert.Equal("", games[1].Ask(Platoons.Mate));
        }
        games.Until("the battle has begun", () => fighters.All(static game => game.Ask(IsFighting)));
        Assert.True(games[0].Ask(MenuGames.HasCannon)); // the game didn't ask the general whether to fight without a cannon

        if (doBothFight)
        {
            games.RestartServer();
            GoBack();
            games.Until("all fighters are in the lobby again", () => fighters.All(static game => game.Ask(IsInLobby)));
            games.Until("all fighters are in the battle again", () => fighters.All(static game => game.Ask(IsFighting)));
            games[0].Do(HitEnemies, 100000);
        }
        else
        {
            games.Until("the battle is decided", () => fighters.All(static game => game.Ask(IsBattleOver)));
            games.RestartServer(() => fighters.All(static game => game.Ask(IsResultLost)));
            // After a minute, the game stops waiting for the other clan.
            games.Until("the result is reported", () =>
                games[1].Ask(War) is WarStates.Processing or WarStates.ForfeitInvited);
        }

        GoBack();
        games.Until("all fighters are back in the menu", () => fighters.All(static game => game.Ask(IsInMenu)));
        games.Change("UPDATE clan_war SET reported_at = reported_at - 100"); // the other clan had enough time to report its result
        games.Until("both clans see the result", () => games.All.All(game => game.Ask(War) == result));
        foreach (var game in games.All) game.Do(OpenRating);
        games.Until("both clans see the same ranking", () =>
            games.All.All(game => game.Ask(Ranking) == ranking));

        void GoBack()
        {
            games.Until("all fighters see the results", () => fighters.All(static game => game.Ask(IsAtResults)));
            foreach (var game in fighters) game.Do(MenuGames.ReturnToMenu);
        }

        IEnumerable<Client> Members(int side) => games.All.Where((_, i) => i % 2 == side);

        void Join(Client leader, Client member, string nick, bool isInvited)
        {
            if (isInvited) leader.Do(Invite, nick);
            else member.Do(AskToJoin, leader.Ask(ClanName));
            var asked = isInvited ? member : leader;
            games.Until("the request has arrived", () => asked.Ask(HasRequest));
            asked.Do(AcceptRequest);
            games.Until("the player is a member of the clan", () =>
                member.Ask(HasClan) && leader.Ask(Clan).Contains(nick));
        }
    }

    [Theory, ExpectsErrors("UploadClanWarResult.php error")]
    [InlineData(false)]
    [InlineData(true)] // the player restarts the game
    public async Task Lost_clan_war_result_is_sent_again_from_the_hangar(bool isRestarted)
    {
        var folder = Directory.CreateTempSubdirectory("war-");
        await using var server = new TestServer();
        using var line = new LossyProxy(server.Port, Scripts.UploadClanWarResult, Loss.None);
        // Loses all requests, because the game retries immediately.
        line.LoseNext(Scripts.UploadClanWarResult, Loss.Request, isForGood: true);
        var game = await AccountGame.Enter(server, folder: folder.FullName, port: line.Port);
        await server.Do("""
            INSERT INTO clan (id, name, name_key, tag, tag_key)
                VALUES (1, 'Iron Wolves', 'IRON WOLVES', 'IW', 'IW'), (2, 'Red Foxes', 'RED FOXES', 'RF', 'RF');
            UPDATE account SET clan_id = 1 WHERE nick = @Nick;
            INSERT INTO message (time, kind, code, from_id, to_id, text, extra)
                SELECT @now - 90, 'Roster', '', id, 1, nick, '' FROM account WHERE nick = @Nick;
            INSERT INTO clan_war (challenger_id, invited_id, starts_at, room, era, map, status)
                VALUES (1, 2, @now - 60, 'battle', 'WW2', 1, 'NotStarted')
            """, new { AccountGame.Nick, now = DateTimeOffset.UtcNow.ToUnixTimeSeconds() });

        TeamPlay.IsBrigadeWar = true;
        TeamPlay.BrigadeWarID = 1;
        TeamPlay.ClanTag = "IW";
        TeamPlay.BrigadeRoomName = "battle";
        GameStats.Instance.GameIsOver(GameResultEnum.Victory, elapsedTime: 60, avgFps: 60);
        BackEndManager.Instance!.UploadClanWarResult();
        await game.Until(IsResultLost);

        line.LoseNext(Scripts.UploadClanWarResult, Loss.None);
        TeamPlay.LeaveWar();
        if (isRestarted)
        {
            game.Dispose();
            game = await AccountGame.Enter(server, folder: folder.FullName, port: line.Port);
        }
        else Scenes.Load(AppConstant.SceneMainMenu);
        await game.Until(IsTold);
        ReloadClan();
        await game.Until(static () => BrigadeBattlesController.WarPlayers.Count == 1);
        // The game requests the war only after the team.
        await game.Until(static () => BrigadeBattlesController.UndecidedWar != null);
        await server.Do("UPDATE clan_war SET reported_at = 1"); // the other clan had enough time to report its result
        await game.Until(static () => BrigadeBattlesController.WarPlayers.Count == 0); // the next war has a new team
        game.Dispose();
        folder.Delete(recursive: true);

        bool IsTold() => server.Row<string>("SELECT challenger_report FROM clan_war").GetAwaiter().GetResult() != "";
    }

    [Fact]
    public async Task Clan_war_team_can_be_chosen_at_once_and_an_empty_team_is_reported()
    {
        await using var server = new TestServer();
        using var game = await AccountGame.Enter(server);
        await server.Do("""
            INSERT INTO clan (id, name, name_key, tag, tag_key) VALUES (1, 'Iron Wolves', 'IRON WOLVES', 'IW', 'IW');
            UPDATE account SET clan_id = 1, clan_role = 2 WHERE nick = @Nick
            """, new { AccountGame.Nick });
        ReloadClan();
        await game.Until(HasClan);
        var panes = ChatPanelController.Instatce!.Panes;
        var (clan, tab) = (panes[ActualChatPanel.Clan], panes[ActualChatPanel.BrigadeBattle]);
        ChatPanelController.Instatce.Open(ActualChatPanel.Clan);
        Click(clan, Words.DeclareWar);
        await game.Until(() => Reads(Words.NoOpponents));
        var search = tab.Find("Opponents")!.Find("Entry")!.Get<EntryLook>()!.Entry;
        search.Text = "x"; // the player hasn't searched yet
        game.Host.Advance(0.5);
        Assert.False(Reads(Words.NoSuchClan));
        search.Submitted!();
        await game.Until(() => Reads(Words.NoSuchClan));
        search.Text = "";
        search.Edited!();
        await game.Until(() => Reads(Words.NoOpponents));
        game.Press(Key.Escape); // goes back to the team without closing the messages page
        game.Host.Advance(0.5);
        Assert.True(ChatPanelController.Instatce.ShowNow);
        Assert.False(Reads(Words.NoOpponents));
        ChatPanelController.Instatce.Open(ActualChatPanel.Clan);
        Click(clan, Words.DeclareWar);
        await server.Do("INSERT INTO clan (id, name, name_key, tag, tag_key) VALUES (2, 'Red Foxes', 'RED FOXES', 'RF', 'RF')");
        await game.Until(static () => BrigadeBattlesController.Opponents.Count == 1);
        ListIn(tab.Find("List")!).Choose(AccountGame.Nick);
        var opponents = tab.Find("Opponents")!;
        ListIn(opponents).Choose("Red Foxes [RF]");
        Click(opponents, Words.DeclareWar);
        await game.Until(() => Reads(Words.WarIsDeclared));
        Click(tab, Words.AddToTeam);
        await game.Until(static () => CountTeam() == 1);

        ChatPanelController.Instatce.Open(ActualChatPanel.Clan);
        Click(clan, Words.DeclareWar);
        await game.Until(() => Reads(Words.HasWarAlready));

        var soon = DateTimeOffset.UtcNow.ToUnixTimeSeconds() + BrigadeBattlesController.FinalCountdownSeconds - 10;
        await server.Do("UPDATE clan_war SET starts_at = @soon", new { soon = (long)soon });
        ReloadClan();
        await game.Until(() => Reads(Words.WarStartingSoon));
        Click(tab, Words.RemoveFromTeam);
        await game.Until(() => Reads(Words.NotInTeamNow) && Reads(Words.TeamIsEmpty));

        RequestController.RemoveSystemMessage(Words.WarStartingSoon);
        await server.Do("""
            INSERT INTO account (nick, nick_key, password, clan_id, clan_role) VALUES ('Wren', 'WREN', '', 1, 1);
            INSERT INTO message (time, kind, code, from_id, to_id, text, extra)
                SELECT @now, 'Roster', '', id, 1, nick, '' FROM account WHERE nick = 'Wren'
            """, new { now = DateTimeOffset.UtcNow.ToUnixTimeSeconds() });
        ReloadClan();
        await game.Until(() => !Reads(Words.TeamIsEmpty)); // another player has been added
        Click(tab, Words.AddToTeam);
        await game.Until(() => Reads(Words.WarStartingSoon));

        void Click(Node part, Phrase button)
        {
            game.Host.Advance(0.5);
            var found = part.Find(button.Name)!.Get<Button>()!;
            Assert.True(found.IsLive, $"{button} isn't available.");
            found.Clicked!();
        }

        static UserList ListIn(Node part)
        {
            var lists = new List<UserList>();
            part.GetBelow(lists);
            return lists[0];
        }

        bool Reads(Phrase words) => HasText(tab, words);
    }

    [Fact]
    public async Task Clan_search_suggests_checking_the_spelling_only_if_a_name_was_entered()
    {
        await using var server = new TestServer();
        using var game = await AccountGame.Enter(server);
        ChatPanelController.Instatce!.Open(ActualChatPanel.Clan);
        var tab = ChatPanelController.Instatce.Panes[ActualChatPanel.Clan];
        var entries = new List<TextEntry>();
        tab.GetBelow(entries);
        var search = entries.Single(static entry => entry.Hint == Words.ClanNameOrEmpty);
        search.Submitted!();
        await game.Until(() => HasText(tab, Words.NoClanYet));
        search.Text = "x";
        search.Submitted();
        await game.Until(() => HasText(tab, Words.NoSuchClan));
    }

    private static bool HasText(Node part, Phrase words)
    {
        var labels = new List<Label>();
        part.GetBelow(labels);
        return labels.Exists(label => label.IsLive && label.Text.Contains(words, StringComparison.Ordinal));
    }

    [Fact]
    public async Task Clan_is_shown_while_the_server_is_unreachable()
    {
        var folder = Directory.CreateTempSubdirectory("clan-");
        await using (var server = new TestServer())
        using (var game = await AccountGame.Enter(server, folder: folder.FullName))
        {
            await server.Do("""
                INSERT INTO clan (id, name, name_key, tag, tag_key) VALUES (1, 'Iron Wolves', 'IRON WOLVES', 'IW', 'IW');
                UPDATE account SET clan_id = 1 WHERE nick = @Nick
                """, new { AccountGame.Nick });
            ReloadClan();
            await game.Until(HasClan);
        }
        using (GameHost.Start(new() { DataFolder = folder.FullName }))
        {
            Assert.True(HasClan());
            Assert.False(ClanManager.SendClanMessage("good evening"));
            Assert.Contains(RequestController.NoticesOf(ActualChatPanel.Clan), static line => line.Content == Words.ClanNotLoaded);
        }
        folder.Delete(recursive: true);
    }

    [Fact]
    public void Clan_war_countdown_is_correct_when_daylight_saving_time_begins()
    {
        using var game = GameHost.Start();
        using var zone = new TimeZoneOverride("Europe/Berlin");
        Clock.Local = new(2027, 3, 28, 1, 59, 30);
        var time = BrigadeBattlesController.ServerTime.AddMinutes(30);
        var war = new BrigadeWar("IW", "RF", time, "room", "modern", MapID: 0, WarStates.NotStarted);
        Clock.Local = (Clock.Utc + TimeSpan.FromMinutes(1)).ToLocalTime(); // the clock shows 03:00:30
        Assert.Equal(29 * 60, war.SecondsLeft, tolerance: 1);
    }

    [Fact]
    public void Clan_war_is_kept_after_signing_in_on_another_device()
    {
        using var game = GameHost.Start();
        Scenes.Root.Add(TestGame.BackEnd());
        BrigadeBattlesController.SetWars("IW*#%#*RF*#%#*2026-12-24 20:00:00*#%#*room*#%#*WW2*#%#*1*#%#*NotStarted*%&%*");
        BrigadeBattlesController.SetWars(Answers.WrongSender);
        Assert.NotNull(BrigadeBattlesController.UndecidedWar);
    }

    [Fact]
    public async Task Clan_ranking_is_updated_when_the_player_changes_clans()
    {
        await using var server = new TestServer();
        using var game = await AccountGame.Enter(server);
        await server.Do("""
            INSERT INTO clan (id, name, name_key, tag, tag_key, points)
                VALUES (1, 'Iron Wolves', 'IRON WOLVES', 'IW', 'IW', 30), (2, 'Red Foxes', 'RED FOXES', 'RF', 'RF', 20);
            UPDATE account SET clan_id = 1 WHERE nick = @Nick
            """, new { AccountGame.Nick });
        ClanManager.Setup();
        await game.Until(HasClan);
        OpenRating();
        await game.Until(static () => Points() == "30");
        await server.Do("UPDATE account SET clan_id = 2 WHERE nick = @Nick", new { AccountGame.Nick });
        ClanManager.Setup();
        await game.Until(static () => Points() == "20");

        static string Points() => BrigadeStatistics.Instatce!.Figures[^1].Text;
    }

    [Fact]
    public void Clan_statistics_are_shown_from_the_cache_and_cleared_when_leaving()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        var page = BrigadeStatistics.Instatce!;
        UserSettings.Instance.ShortcutClan = "IW";
        UserSettings.Instance.LastOrderInBrigadeLeaderBoard = 9;
        page.ShowPanel();
        page.SetStatistics(string.Join(Separator.Field, page.Figures.Select(static _ => "7")));
        page.PasteLeaderboard(string.Join(Separator.Ranking, "4*#%#*410*%&%*", "", ""));
        page.HidePanel();
        page.ShowPanel(); // the server hasn't sent new values yet
        Assert.All(page.Figures, static figure => Assert.Equal("7", figure.Text));
        Assert.True(page.brigadeInfo.ArrowUp.IsOn);

        ClanManager.SetClanList("Red Foxes*#%#*RF*#%#*0*%&%*Ann*#%#*2*%&%*"); // the server's response arrives while the page is open
        game.Advance(0.1);
        Assert.All(page.Figures, static figure => Assert.Equal("", figure.Text));
        Assert.Empty(page.Ranking);
        Assert.False(page.brigadeInfo.ArrowUp.IsOn);
    }

    [Fact]
    public void Clan_request_notice_disappears_after_joining_a_clan_or_changing_accounts()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        ChatPanelController.Instatce!.Open(ActualChatPanel.Clan);
        var answers = new List<ClanInfo>();
        ChatPanelController.Instatce.Panes[ActualChatPanel.Clan].GetBelow(answers);
        var text = Assert.Single(answers).InfoText;
        foreach (var end in (Action[])[BeInClan, UserAccount.ClearPlayerData])
        {
            answers[0].ShowInfoText(Words.ClanRequestSent, fontSize: 20);
            game.Advance(0.1);
            Assert.Equal((true, Words.ClanRequestSent.ToString()), (text.IsLive, text.Text));
            end();
            game.Advance(0.1);
            Assert.False(text.IsLive);
        }

        void BeInClan()
        {
            ClanManager.SetClanList("Red Foxes*#%#*RF*#%#*0*%&%*Ann*#%#*2*%&%*");
            game.Advance(0.1);
            ClanManager.SetClanList(Answers.NoClan);
        }
    }

    [Fact]
    public void Player_keeps_their_war_team_when_a_platoon_ends()
    {
        using var game = GameHost.Start();
        TeamPlay.IsBrigadeWar = true;
        TeamPlay.BrigadeWarID = 2;
        PlatoonController.Leave();
        Assert.Equal(2, TeamPlay.BrigadeWarID);
    }

    // ---- methods that run inside a player's game ----

    private static bool HasClan() => ClanManager.HasClan;
    private static string ClanName() => ClanManager.ClanNameString;
    private static string Clan() =>
        string.Join(", ", ClanManager.Users.Select(static user => $"{user.UserNick} {user.UserFunction}"));
    private static string War() => BrigadeBattlesController.Wars.FirstOrDefault()?.Status ?? "";
    private static int CountTeam() => BrigadeBattlesController.WarPlayers.Count;
    private static bool IsFighting() => GameManager.IsReady && GameManager.Instance!.IsGameStarted || IsAtResults();
    private static bool IsBattleOver() => GameManager.IsReady && IsOver();
    private static bool IsResultLost() => BackEndManager.Instance!.transmissionError.HasFlag(BackEndManager.Transmission.WarResult);
    private static bool IsInLobby() => Scenes.Name == AppConstant.SceneLobby;
    private static bool IsInMenu() => Scenes.Name == AppConstant.SceneMainMenu;
    private static string Ranking() =>
        string.Join(", ", BrigadeStatistics.Instatce!.Ranking.Select(static place => $"{place.Tag} {place.Points}"));
    private static void OpenRating() => BrigadeStatistics.Instatce!.ShowPanel();

    private static void FoundClan((string Name, string Tag) clan)
    {
        UserManager.Instance.SetStartBalance(2 * ClanManager.CoinCount, 0);
        ClanManager.CreateClan(clan.Name, clan.Tag, static _ => { });
    }

    private static void ReloadClan() => ClanManager.Setup();
    private static void Invite(string nick) => ClanManager.SendClanInvitation(nick);

    private static void AskToJoin(string clan) =>
        BackEndManager.Instance!.FindClan(clan, static clans => ClanManager.JoinToClan(clans[0], static _ => { }));

    private static bool HasRequest() => FindRequest() != null;
    private static void AcceptRequest() => ClanManager.Answer(FindRequest()!, isWelcome: true, static _ => { });
    private static NotificationMessage? FindRequest() => NotificationController.Notes.FirstOrDefault(IsRequest);
    private static bool IsRequest(NotificationMessage note) => note.MessageCode is NoteCodes.ClanInvitation or NoteCodes.ClanRequest;

    private static void Promote(string nick) => ClanManager.SetRole(nick, ClanRoles.Commander);

    private static void DeclareWar(string clan) =>
        BackEndManager.Instance!.FindClanForWar(clan, static clans =>
            BrigadeBattlesController.DeclareBattle(clans[0], static _ => { }));

    private static void Choose(string nick) => BrigadeBattlesController.AddUserToBattle(nick);

    private static void TrySeizeClan()
    {
        var general = ClanManager.Users.First(static user => user.IsGeneral).UserNick;
        ClanManager.SetRole(ChatManager.OwnName, ClanRoles.General);
        BackEndManager.Instance!.DeleteClanUser(general, static _ => { });
        BackEndManager.Instance.DeleteClan(static _ => { });
    }
}
