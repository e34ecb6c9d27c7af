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
    private const float TextWidth = Pages.SidePanelWidth - 60;

    [Scene(AppConstant.SceneMenuAI)]
    internal static Node BuildMenu()
    {
        var (stage, vehicle) = LobbyStage.Build(CameraOffset);
        var vehicleLabel = Labels.CreateLabel("", weight: FontWeight.SemiBold);
        var regionLabel = Labels.CreateLabel("", weight: FontWeight.SemiBold);
        var timeLeftLabel = Labels.CreateNumberLabel("", Theme.SmallFontSize, Theme.MutedText);
        var oneVehicleRow = Layout.Row().Height(44).Named("OnlyOne");
        Label[] accuracyLabels =
            [.. UiText.EnemyTiersByLeague.Select(static _ => Labels.CreateLabel("", Theme.BodyFontSize, weight: FontWeight.SemiBold))];
        var vehicleIdEntry = new TextEntry { MaxLength = 8 };
        var menu = new MenuAiManager
        {
            Vehicle = vehicle,
            tankNameLabel = vehicleLabel,
            inputTankId = vehicleIdEntry,
            SameVehicleOption = oneVehicleRow,
            RegionLabel = regionLabel,
            AccuracyLabels = accuracyLabels,
            TimeLeftLabel = timeLeftLabel,
        };
        oneVehicleRow.WithChildren(
            Layout.Text(UiText.SameVehicleForAllBots),
            Layout.Space(),
            InputControls.BuildSwitch(BotHostSettings.Current.IsOnlyOneTankSelected, menu.OnSelectOnlyOneTankValueChanged));
        var accuracyColumn = Layout.Column(Layout.Text(UiText.BotAccuracy, Theme.SmallFontSize, Theme.FaintText, FontWeight.SemiBold))
            .Gap(6)
            .Named("Skill");
        for (var i = 0; i < accuracyLabels.Length; i++)
        {
            var league = i;
            accuracyColumn.Add(OptionRows.BuildRow(UiText.EnemyTiersByLeague[i],
                InputControls.BuildStepper(accuracyLabels[i], step => menu.OnAccuracyChange(league, step))));
        }
        var nameEntry = new TextEntry { MaxLength = TextRules.MaxNickLength, Text = BotHostSettings.Current.ChosenName };
        vehicleIdEntry.Edited = menu.OnTankIdChange;
        nameEntry.Edited = () => menu.OnInputNickEdited(nameEntry.Text);
        return BuildScreen("BotHost", stage, menu, BuildTitle(),
            OptionRows.BuildRow(UiText.Name, TextFields.BuildField(nameEntry, UiText.NewNameForEachBattle).Width(340).Height(44)),
            OptionRows.BuildRow(UiText.Vehicle, BuildArrowSelector(vehicleLabel, menu.OnSelectTankValueChanged, Key.Left, Key.Right)),
            OptionRows.BuildRow(UiText.TankId, TextFields.BuildField(vehicleIdEntry).Width(340).Height(44)),
            oneVehicleRow,
            OptionRows.BuildRow(UiText.Region, BuildArrowSelector(regionLabel, menu.OnSelectRegionValueChanged)),
            OptionRows.BuildRow(UiText.Sound, InputControls.BuildSwitch(isOn: false, menu.OnToggleAudio)),
            Layout.Space(14),
            accuracyColumn,
            Layout.Space(),
            Layout.Text(timeLeftLabel),
            Buttons.BuildPrimaryButton(UiText.Play, menu.OnClickPlayButton));
    }

    [Scene(AppConstant.SceneLobbyAI)]
    internal static Node BuildLobby()
    {
        var (stage, vehicle) = LobbyStage.Build(CameraOffset);
        var panel = LobbyScreen.CreatePanel(UiText.TimeUntilFull);
        var stateNode = LobbyScreen.BuildState(panel, slotWidth: 32);
        // wrapped, because error messages don't always fit on one line
        panel.HeadlineLabel.WithWrapping().Node.Width(TextWidth);
        var (nameLabel, vehicleLabel, battlesLabel) = (CreateValueLabel(), CreateValueLabel(), CreateValueLabel());
        var botNames = Labels.CreateLabel("", Theme.SmallFontSize, alignment: Alignment.Start);
        var botVehicles = Labels.CreateLabel("", Theme.SmallFontSize, Theme.MutedText, Alignment.End);
        var lobby = new LobbyAIManageruUI
        {
            lobbyPanel = panel,
            Vehicle = vehicle,
            nickLabel = nameLabel,
            tankLabel = vehicleLabel,
            gameStatsLabel = battlesLabel,
            nextAIs = botNames,
            BotVehiclesLabel = botVehicles,
        };
        return BuildScreen("BotHostLobby", stage, lobby, Pages.BuildHeader(UiText.BotHost, lobby.OnClickBackButton),
            OptionRows.BuildRow(UiText.Name, Layout.Text(nameLabel)),
            OptionRows.BuildRow(UiText.Vehicle, Layout.Text(vehicleLabel)),
            OptionRows.BuildRow(UiText.BattlesFought, Layout.Text(battlesLabel)),
            Frames.BuildDivider(),
            Layout.Row(Layout.Text(botNames), Layout.Space(), Layout.Text(botVehicles)).Named("Bots"),
            Layout.Space(),
            stateNode.With(panel));
    }

    /// <param name="changeItem">Called with 1 for the next item, or -1 for the previous one.</param>
    private static Node BuildArrowSelector(Label valueLabel, Action<int> changeItem, Key previousKey = Key.None, Key nextKey = Key.None) =>
        Layout.Row().Gap(4).Named("OneOfMany").WithChildren(
            Buttons.BuildIconButton("Previous", IconSet.Left, () => changeItem(-1), Buttons.RowButtonHeight).WithShortcut(previousKey),
            Layout.Text(valueLabel).Width(260),
            Buttons.BuildIconButton("Next", IconSet.Right, () => changeItem(1), Buttons.RowButtonHeight).WithShortcut(nextKey));

    private static Label CreateValueLabel() =>
        Labels.CreateLabel("", color: Theme.MutedText, alignment: Alignment.End, weight: FontWeight.SemiBold);

    private static Node BuildTitle()
    {
        var title = Labels.CreateLabel(UiText.BotHost, Theme.TitleFontSize, weight: FontWeight.SemiBold, hasOutline: true);
        return Layout.Row(Layout.Text(title)).Height(Pages.HeaderHeight).PinToCorner(0, 1).Named("Head");
    }

    private static Node BuildScreen(
        string name, Node stage, Component controller, Node header, params ReadOnlySpan<Node> children) => new(name)
    {
        new Node("BackEndManager") { new BackEndManager() },
        new ProfileLoader(),
        stage,
        controller,
        new Node("Screen")
        {
            new ScreenLayer(),
            Backdrops.BuildEdgeGradients(150, 0),
            header,
            Pages.BuildSidePanel(hasBalances: false, children).Gap(12),
        }.WithKeyboardNavigation(),
    };
}
