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
        var network = new MemoryNet(seed: 1) { Delay = 0.05 };
        var server = new RoomServer(network.Listen(Port), new() { Accounts = new UncheckedAccounts() });
        GameNetwork.Net = network;
        GameServer.Local = new(static () => Port);
        App.FrameStarting += () =>
        {
            network.Now = Clock.RealTime;
            server.Step(Clock.RealTime);
        };
        UserSettings.Instance.FriendForTeamPlay = string.Join(ChatRoomScreen.separatorFriend, "Wren", "Mira", "", "Kestrel_77");
        return new("Stage") { new Node("Screen") { new ScreenLayer(), Backdrops.BuildBackground(), BuildScreen() } };
    }

    private static Node BuildScreen()
    {
        ChatRoomScreen screen = null!;
        var friends = new RowList
        {
            CreateRow = CreateFriendRow,
            FillRow = (row, index) => row.Child(0).Get<Label>()!.Text = screen.Friends[index],
        };
        var (redLight, greenLight) = (CreateStatusLight(Theme.DangerColor), CreateStatusLight(Theme.SuccessColor));
        var stateButton = new BlinkingButton { RedButton = redLight, GreenButton = greenLight };
        var stateLights = new Node("State") { stateButton, new Button { Clicked = () => screen.OnClickStateButton() } }
            .Size(44, 44).WithChildren(redLight, greenLight);
        var readyLabel = Layout.Text(UiText.IsReady, color: Theme.SuccessColor);
        var notReadyLabel = Layout.Text(UiText.IsNotReady, color: Theme.MutedText);
        var hintLabel = Labels.CreateLabel("", alignment: Alignment.Start);
        var panel = Layout.Column().Gap(16).WithChildren(
            Layout.Row(stateLights, readyLabel, notReadyLabel).Gap(16),
            Layout.Text(hintLabel),
            ScrollViews.BuildList(friends),
            Layout.Row().Gap(12).WithChildren(
                Buttons.BuildSecondaryButton(UiText.AddFriend, () => screen.AddUser()),
                Buttons.BuildSecondaryButton(UiText.RemoveFriend, () => screen.RemoveUser()),
                Buttons.BuildSecondaryButton(Phrase.FromText("?"), () => screen.OnClickHelpButton())),
            Buttons.BuildPrimaryButton(UiText.Play, () => screen.OnClickMakeTeamPlay()));
        var helpPanel = Layout.Column().Gap(16).WithChildren(
            Layout.Text(UiText.PlatoonDescription),
            Buttons.BuildSecondaryButton(UiText.Resume, () => screen.DeactivateHelpPanel()));
        helpPanel.IsOn = false;
        screen = new()
        {
            Panel = panel,
            HelpPanel = helpPanel,
            StateButton = stateButton,
            ReadyLabel = readyLabel,
            NotReadyLabel = notReadyLabel,
            HintLabel = hintLabel,
            FriendRows = friends,
        };
        var page = Layout.Column(panel.Grow(), helpPanel).Pad(30).With(Frames.CreatePanel());
        return new Node("TeamPlay") { screen }.Fill().WithChildren(page.PinToSide(isRight: true, 620, topMargin: Pages.ContentTop));
    }

    private static Node CreateFriendRow() =>
        Layout.Row(Layout.Text(Labels.CreateLabel("", alignment: Alignment.Start))).Pad(15, 0)
            .With(new RoundedPanel { Radius = 9, Color = Theme.RaisedSurface });

    private static Node CreateStatusLight(Color color) =>
        Layout.CreateStretchedNode("Light", new RoundedPanel { Radius = 22, Color = color });

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.ForSeconds(2);
        yield return TakeScreenshot($"1-in-{GameNetwork.GetJoinedRoomName()}");
        var screen = FindComponent<ChatRoomScreen>();
        TeamPlay.Platoon = new() { Teammate = "Mira", IsLeader = true };
        screen.Setup();
        yield return Wait.ForSeconds(0.1);
        yield return TakeScreenshot("2-leads");
        screen.OnClickStateButton();
        yield return Wait.ForSeconds(0.7);
        yield return TakeScreenshot("3-waits");
        TeamPlay.Platoon = null;
    }
}
