using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Shows the player's clan, its wars and its ranking, and the same pages for a player without a clan.</summary>
public class ClansScene : MenuPageScene
{
    public override IEnumerator<Wait> Play()
    {
        var (settings, panel) = (UserSettings.Instance, ChatPanelController.Instance!);
        settings.PlayerName = "Alexey_K";
        settings.IsSelectVoiceLanguage = true;
        MenuManager.Instance!.ShowMenu();
        yield return Wait.ForSeconds(1);
        panel.Open(ActualChatPanel.Clan);
        yield return Wait.ForSeconds(0.6);
        yield return TakeScreenshot("1-no-clan");
        panel.Close();
        Preferences.Set("clanafterbattles", 10);
        yield return Wait.ForSeconds(0.6);
        panel.Open(ActualChatPanel.Clan);
        yield return Wait.ForSeconds(0.6);
        yield return TakeScreenshot("1-locked");
        ClanFounding.ExplainLock();
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("1-why-locked");
        Scenes.Find("WindowSystemMessage")!.Get<WindowsSystemMessagesuUI>()!.Hide();

        var members = _members.Select(static member => $"{member.Nick}*#%#*{member.Role}*%&%*");
        Social.Instance.Clan.Receive("Iron Wolves*#%#*IW*#%#*1*%&%*" + string.Concat(members));
        Social.Instance.PlayerActivity.BusyFriends.UnionWith(["Wren", "tank_driver_77"]);
        foreach (var (nick, text) in _chatLines) Social.Instance.Clan.AddMessage(new(nick, text));
        RequestController.PasteSystemMessage(UiText.PlayerJoinedClan.Format("Zephyr"), ActualChatPanel.Clan);
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("2-clan");
        SelectPlayer("Wren");
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("3-member");
        SelectPlayer("");
        yield return Wait.ForSeconds(0.4);
        Scenes.Find(UiText.InvitePlayers.Name)!.Get<Button>()!.Clicked!();
        settings.FriendListForChat = "Gadfly*%&%*Wren*%&%*";
        yield return Wait.ForSeconds(0.4);
        SelectPlayer("Gadfly");
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("4-invite");

        panel.Open(ActualChatPanel.BrigadeBattle);
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("5-no-war");
        ShowClanPage(2);
        Social.Instance.Wars.Declaration.SetOpponents([.. _clans.Select(static clan => CreateClan(clan.Name, clan.Tag))]);
        yield return Wait.ForSeconds(0.4);
        FindComponents<UserList>().First(static list => list.Node.IsLive).SelectPlayer("Wolves of the North [WNS]");
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("6-declare");

        Social.Instance.Wars.Team.Receive($"Mira{Separator.Clan}Alexey_K*#%#*2*%&%*Mira*#%#*3*%&%*Wren*#%#*1*%&%*");
        Social.Instance.Wars.Schedule.Receive(
            string.Concat(_wars.Select(static war => FormatWar(war.FirstClan, war.SecondClan, war.MinutesFromNow, war.Status))));
        SelectPlayer("Old_Bear");
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("7-war");
        ShowClanPage(1);
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("8-wars");
        Social.Instance.Clan.Receive("Iron Wolves*#%#*IW*#%#*1*%&%*Alexey_K*#%#*1*%&%*Mira*#%#*3*%&%*Wren*#%#*1*%&%*Zephyr*#%#*1*%&%*");
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("8-soldier");

        settings.LastOrderInBrigadeLeaderBoard = 9;
        BrigadeStatistics.Instance!.Open();
        BrigadeStatistics.Instance.SetStatistics("14*#%#*3*#%#*1*#%#*6*#%#*71*#%#*184250*#%#*410");
        BrigadeStatistics.Instance.PasteLeaderboard(string.Join(Separator.Ranking,
            "4*#%#*410*%&%*",
            "SKY*#%#*760*#%#*1*%&%*FOX*#%#*655*#%#*0*%&%*TEA*#%#*420*#%#*0*%&%*",
            "RF*#%#*390*#%#*0*%&%*OWL*#%#*240*#%#*0*%&%*"));
        yield return Wait.ForSeconds(0.8);
        yield return TakeScreenshot("9-rating");
    }

    /// <summary>Returns a clan war in the format that the server sends.</summary>
    private static string FormatWar(string firstClan, string secondClan, int minutesFromNow, string status)
    {
        var startTime = Social.Instance.Wars.Schedule.ServerClock.Now.AddMinutes(minutesFromNow);
        var timeText = startTime.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
        return string.Join(Separator.Field, firstClan, secondClan, timeText, "room", "WW2", "3", status) + Separator.Record;
    }

    private static ClanItem CreateClan(string name, string tag) => new(name, tag, HasStar: false, [new("Fox", ClanRoles.General)]);

    private static void SelectPlayer(string nick) => FindComponents<UserList>().Last(list => list.Node.IsLive).SelectPlayer(nick);

    private static void ShowClanPage(int index)
    {
        var viewChoice = FindComponents<SingleChoice>().Last(static choice => choice.Node.IsLive);
        viewChoice.Changed!(index);
        viewChoice.Show(index);
    }

    private static readonly (string Nick, int Role)[] _members =
    [
        ("Alexey_K",       ClanRoles.General),
        ("Mira",           ClanRoles.Commander),
        ("Kestrel_77",     ClanRoles.Recruiter),
        ("Wren",           ClanRoles.Soldier),
        ("tank_driver_77", ClanRoles.Soldier),
        ("Old_Bear",       ClanRoles.Soldier),
        ("Ludovic",        ClanRoles.Soldier),
        ("Zephyr",         ClanRoles.Soldier),
    ];

    private static readonly (string Nick, string Text)[] _chatLines =
    [
        ("Mira", "War at eight, who is in?"),
        ("Wren", "Me, with the Gecko"),
        ("Old_Bear", "I can be there five minutes before"),
        ("Kestrel_77", "Two new members today, say hello"),
        ("Zephyr", "hello everyone :)"),
    ];

    private static readonly (string Name, string Tag)[] _clans =
    [
        ("Sky Hunters",         "SKY"),
        ("Wolves of the North", "WNS"),
        ("Night Kestrels",      "NK"),
        ("Grey Wolves",         "GW"),
        ("Steppe Wolves 2",     "SW2"),
        ("Owls",                "OWL"),
        ("Tea Party",           "TEA"),
    ];

    private static readonly (string FirstClan, string SecondClan, int MinutesFromNow, string Status)[] _wars =
    [
        ("IW",  "RF",      4, WarStates.NotStarted),
        ("OWL", "IW",  -1500, WarStates.VictoryInvited),
        ("IW",  "SKY", -3100, WarStates.VictoryInvited),
        ("IW",  "TEA", -4600, WarStates.Draw),
    ];
}

public sealed class ClansInRussianScene : ClansScene
{
    protected override string Language => StaticIdentifiers.RU_TRANS;
}
