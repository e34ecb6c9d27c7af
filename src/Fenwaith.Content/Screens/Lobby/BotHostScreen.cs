using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>The two screens of a bot host: the one with its settings, and the lobby in which it looks for players.</summary>
public static class BotHostScreen
{
    /// <summary>
    /// Metres by which the camera is moved sideways, so that the vehicle appears in the centre of the area beside the panel.
    /// </summary>
    private const float CameraOffset = 3.1f;

    /// <summary>Width of the side panel without its margins.</summary>
    private const float TextWidth = Dialogs.SidePanelWidth - 60;

    [Scene(AppConstant.SceneMenuAI)]
    internal static Node BuildMenu()
    {
        var stage = LobbyStage.Build(out var vehicle, CameraOffset);
        var name = Frames.Text("", weight: FontWeight.SemiBold);
        var region = Frames.Text("", weight: FontWeight.SemiBold);
        var time = Frames.Number("", Theme.Small, Theme.Soft);
        var only = Kit.Row().Height(44).Named("OnlyOne");
        Label[] skills =
            [.. Words.AgainstLeagues.Select(static _ => Frames.Text("", Theme.Body, weight: FontWeight.SemiBold))];
        var number = new TextEntry { MaxLength = 8 };
        var menu = new MenuAiManager
        {
            Vehicle = vehicle,
            tankNameLabel = name,
            inputTankId = number,
            OneVehicleRow = only,
            RegionLabel = region,
            AggressivityLabels = skills,
            TimeLeft = time,
        };
        only.And(
            Kit.Text(Words.SameForAllBots),
            Kit.Space(),
            Choices.Switch(MenuAiManager.IsOnlyOneTankSelected, menu.OnSelectOnlyOneTankValueChanged));
        var hits = Kit.Column(Kit.Text(Words.BotAccuracy, Theme.Small, Theme.Faint, FontWeight.SemiBold)).Gap(6)
            .Named("Skill");
        for (var i = 0; i < skills.Length; i++)
        {
            var league = i;
            hits.Add(OptionRows.Line(Words.AgainstLeagues[i],
                Choices.Stepper(skills[i], step => menu.OnAggressivityChange(league, step))));
        }
        var nick = new TextEntry { MaxLength = TextRules.LongestNick, Text = MenuAiManager.ChosenName };
        number.Edited = menu.OnTankIdChange;
        nick.Edited = () => menu.OnInputNickEdited(nick.Text);
        return BuildScreen("BotHost", stage, menu, BuildTitle(),
            OptionRows.Line(Words.Name, Entries.Field(nick, Words.NewNameEachBattle).Width(340).Height(44)),
            OptionRows.Line(Words.Vehicle, ArrowChoice(name, menu.OnSelectTankValueChanged, Key.Left, Key.Right)),
            OptionRows.Line(Words.TankId, Entries.Field(number).Width(340).Height(44)),
            only,
            OptionRows.Line(Words.Region, ArrowChoice(region, menu.OnSelectRegionValueChanged)),
            OptionRows.Line(Words.Sound, Choices.Switch(isOn: false, menu.OnToggleAudio)),
            Kit.Space(14),
            hits,
            Kit.Space(),
            Kit.Text(time),
            Buttons.Main(Words.Play, menu.OnClickPlayButton));
    }

    [Scene(AppConstant.SceneLobbyAI)]
    internal static Node Lobby()
    {
        var stage = LobbyStage.Build(out var vehicle, CameraOffset);
        var state = LobbyScreen.BuildState(out var panel, placeWidth: 32, Words.FullIn);
        panel.Headline.Wrapped().Node.Width(TextWidth); // error messages don't always fit on one line
        var (nick, tank, games) = (CreateValueLabel(), CreateValueLabel(), CreateValueLabel());
        var names = Frames.Text("", Theme.Small, side: -1);
        var vehicles = Frames.Text("", Theme.Small, Theme.Soft, side: 1);
        var lobby = new LobbyAIManageruUI
        {
            lobbyPanel = panel,
            Vehicle = vehicle,
            nickLabel = nick,
            tankLabel = tank,
            gameStatsLabel = games,
            nextAIs = names,
            VehiclesOfAIs = vehicles,
        };
        return BuildScreen("BotHostLobby", stage, lobby, Dialogs.Header(Words.BotHost, lobby.OnClickBackButton),
            OptionRows.Line(Words.Name, Kit.Text(nick)),
            OptionRows.Line(Words.Vehicle, Kit.Text(tank)),
            OptionRows.Line(Words.BattlesFought, Kit.Text(games)),
            Frames.Rule(),
            Kit.Row(Kit.Text(names), Kit.Space(), Kit.Text(vehicles)).Named("Bots"),
            Kit.Space(),
            state.With(panel));
    }

    /// <param name="turn">Called with 1 for the next item, or -1 for the previous one.</param>
    private static Node ArrowChoice(Label chosen, Action<int> turn, Key back = Key.None, Key forth = Key.None) =>
        Kit.Row().Gap(4).Named("OneOfMany").And(
            Buttons.Small("Previous", IconSet.Left, () => turn(-1), Buttons.RowHeight).OnKey(back),
            Kit.Text(chosen).Width(260),
            Buttons.Small("Next", IconSet.Right, () => turn(1), Buttons.RowHeight).OnKey(forth));

    private static Label CreateValueLabel() => Frames.Text("", color: Theme.Soft, side: 1, weight: FontWeight.SemiBold);

    private static Node BuildTitle()
    {
        var title = Frames.Text(Words.BotHost, Theme.Title, weight: FontWeight.SemiBold, hasShade: true);
        return Kit.Row(Kit.Text(title)).Height(Dialogs.HeaderHeight).PinCorner(0, 1).Named("Head");
    }

    private static Node BuildScreen(
        string name, Node stage, Component controller, Node head, params ReadOnlySpan<Node> parts) => new(name)
    {
        new Node("BackEndManager") { new BackEndManager() },
        new ProfileLoader(),
        stage,
        controller,
        new Node("Screen")
        {
            new ScreenLayer(),
            Frames.EdgeShades(150, 0),
            head,
            Dialogs.SidePanel(hasWallet: false, parts).Gap(12),
        }.WithKeyboard(),
    };
}
