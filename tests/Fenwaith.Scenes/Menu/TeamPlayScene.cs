using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Shows the screen on which two players form a platoon, on a server without other players.</summary>
public sealed class TeamPlayScene : VisualScene
{
    private const int Port = 7;

    public override Node Build()
    {
        var net = new MemoryNet(seed: 1) { Delay = 0.05 };
        var server = new RoomServer(net.Listen(Port), new() { Accounts = new UncheckedAccounts() });
        GameNetwork.Net = net;
        GameServer.GetLocalServerPort = static () => Port;
        App.Deliveries += () =>
        {
            net.Now = Clock.SinceStart;
            server.Step(Clock.SinceStart);
        };
        UserSettings.Instance.FriendForTeamPlay = string.Join(ChatRoomScreen.separatorFriend, "Wren", "Mira", "", "Kestrel_77");
        return new("Stage") { new Node("Screen") { new ScreenLayer(), Frames.Background(), Screen() } };
    }

    private static Node Screen()
    {
        ChatRoomScreen screen = null!;
        var friends = new RowList
        {
            CreateRow = FriendRow,
            FillRow = (row, number) => row.Child(0).Get<Label>()!.Text = screen.friendNameList[number],
        };
        var (red, green) = (CreateStatusLight(Theme.Bad), CreateStatusLight(Theme.Good));
        var state = new BlinkingButton { redButton = red, greenButton = green };
        var lights = new Node("State") { state, new Button { Clicked = () => screen.OnClickStateButton() } }
            .Size(44, 44).And(red, green);
        var panel = Kit.Column().Gap(16).And(
            Kit.Row().Gap(16).And(
                lights,
                Kit.Text(Words.IsReady, color: Theme.Good).As(out var ready),
                Kit.Text(Words.IsNotReady, color: Theme.Soft).As(out var notReady)),
            Kit.Text(out var hint, side: -1),
            Scrolls.List(friends),
            Kit.Row().Gap(12).And(
                Buttons.Secondary(Words.AddFriend, () => screen.AddUser()),
                Buttons.Secondary(Words.RemoveFriend, () => screen.RemoveUser()),
                Buttons.Secondary(Phrase.Untranslated("?"), () => screen.OnClickHelpButton())),
            Buttons.Main(Words.Play, () => screen.OnClickMakeTeamPlay()));
        var help = Kit.Column().Gap(16).And(
            Kit.Text(Words.PlatoonReason),
            Buttons.Secondary(Words.Resume, () => screen.DeactivateHelpPanel()));
        help.IsOn = false;
        screen = new()
        {
            teamPlayPanel = panel,
            teamHelpPanel = help,
            stateButton = state,
            platonReadyLabel = ready,
            platonNotReadyLabel = notReady,
            Hint = hint,
            Friends = friends,
        };
        var page = Kit.Column(panel.Grow(), help).Pad(30).With(Frames.Panel());
        return new Node("TeamPlay") { screen }.Fill().And(page.PinSide(isRight: true, 620, above: Dialogs.BelowHeader));
    }

    private static Node FriendRow() =>
        Kit.Row(Kit.Text(out _, side: -1)).Pad(15, 0).With(new RoundBox { Radius = 9, Color = Theme.Raised });

    private static Node CreateStatusLight(Color color) => Frames.Stretched("Light", new RoundBox { Radius = 22, Color = color });

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.Seconds(2);
        yield return Photograph($"1-in-{GameNetwork.GetJoinedRoomName()}");
        var screen = Find<ChatRoomScreen>();
        TeamPlay.IsOpenTeamPlay = true;
        TeamPlay.IsTeamPlayMaster = true;
        TeamPlay.TeamFriend = "Mira";
        screen.Setup();
        yield return Wait.Seconds(0.1);
        yield return Photograph("2-leads");
        screen.OnClickStateButton();
        yield return Wait.Seconds(0.7);
        yield return Photograph("3-waits");
        TeamPlay.IsOpenTeamPlay = false;
    }
}
