namespace Fenwaith.Content;

/// <summary>The two screens of a bot host: a menu with its settings, and the lobby in which it looks for players.</summary>
public static class BotHostScreen
{
    private const float CameraOffset = 3.1f; // metres to the side, so that the vehicle is in the centre beside the panel

    private const float TextWidth = Pages.SidePanelWidth - 60; // the side panel without its margins
    private const float EntryWidth = 340, ValueWidth = 260, RowHeight = 44;

    [Scene(AppConstant.SceneMenuAI)]
    internal static Node BuildMenu()
    {
        var (stage, vehicle) = LobbyStage.Build(CameraOffset);
        var menu = new BotHostMenu
        {
            Vehicle = vehicle,
            VehicleNameLabel = Labels.CreateLabel("", weight: FontWeight.SemiBold),
            VehicleIdEntry = new() { MaxLength = 8 },
            SameVehicleOption = Layout.Row().Height(RowHeight).Named("OnlyOne"), // filled below, because its switch needs the menu
            RegionLabel = Labels.CreateLabel("", weight: FontWeight.SemiBold),
            AccuracyLabels = [.. UiText.EnemyTiersByLeague.Select(static _ => Labels.CreateLabel("", weight: FontWeight.SemiBold))],
            TimeLeftLabel = Labels.CreateNumberLabel("", Theme.SmallFontSize, Theme.MutedText),
        };
        var settings = BotHostSettings.Current;
        var nameEntry = new TextEntry { MaxLength = TextRules.MaxNickLength, Text = settings.ChosenName };
        nameEntry.Edited = () => menu.SetNick(nameEntry.Text);
        menu.VehicleIdEntry.Edited = menu.OnVehicleIdEntered;
        return BuildScreen("BotHost", stage, menu, BuildTitle(),
            OptionRows.BuildRow(UiText.Name, BuildEntry(nameEntry, UiText.NewNameForEachBattle)),
            OptionRows.BuildRow(UiText.Vehicle, BuildArrowSelector(menu.VehicleNameLabel, menu.ChangeVehicle, Key.Left, Key.Right)),
            OptionRows.BuildRow(UiText.TankId, BuildEntry(menu.VehicleIdEntry)),
            menu.SameVehicleOption.WithChildren(
                Layout.Text(UiText.SameVehicleForAllBots),
                Layout.Space(),
                InputControls.BuildSwitch(settings.BotsDriveSelectedVehicle, menu.SetSameVehicle)),
            OptionRows.BuildRow(UiText.Region, BuildArrowSelector(menu.RegionLabel, menu.ChangeRegion)),
            OptionRows.BuildRow(UiText.Sound, InputControls.BuildSwitch(isOn: false, menu.SetAudio)), // a bot host starts silently
            Layout.Space(14),
            BuildAccuracyOptions(menu),
            Layout.Space(),
            Layout.Text(menu.TimeLeftLabel),
            Buttons.BuildPrimaryButton(UiText.Play, menu.StartHosting));
    }

    private static Node BuildEntry(TextEntry entry, Phrase? hint = null) =>
        TextFields.BuildField(entry, hint).Width(EntryWidth).Height(RowHeight);

    /// <summary>How well bots aim, for each league that players can be in.</summary>
    private static Node BuildAccuracyOptions(BotHostMenu menu)
    {
        var steppers = menu.AccuracyLabels.Select((label, league) => OptionRows.BuildRow(
            UiText.EnemyTiersByLeague[league], InputControls.BuildStepper(label, step => menu.ChangeAccuracy(league, step))));
        var heading = Layout.Text(UiText.BotAccuracy, Theme.SmallFontSize, Theme.FaintText, FontWeight.SemiBold);
        return Layout.Column([heading, .. steppers]).Gap(6).Named("Skill");
    }

    [Scene(AppConstant.SceneLobbyAI)]
    internal static Node BuildLobby()
    {
        var (stage, vehicle) = LobbyStage.Build(CameraOffset);
        var status = LobbyScreen.CreateStatus(UiText.TimeUntilFull);
        var statusNode = LobbyScreen.BuildStatus(status, slotWidth: 32);
        status.HeadlineLabel.WithWrapping().Node.Width(TextWidth); // error messages don't always fit on one line
        var display = new BotHostDisplay
        {
            StatusPanel = status,
            Vehicle = vehicle,
            NickLabel = CreateValueLabel(),
            VehicleLabel = CreateValueLabel(),
            BattleCountLabel = CreateValueLabel(),
            BotNamesLabel = Labels.CreateLabel("", Theme.SmallFontSize, alignment: Alignment.Start),
            BotVehiclesLabel = Labels.CreateLabel("", Theme.SmallFontSize, Theme.MutedText, Alignment.End),
        };
        var lobby = new BotHostLobby { Display = display };
        return BuildScreen("BotHostLobby", stage, lobby, Pages.BuildHeader(UiText.BotHost, lobby.OnClickBackButton),
            OptionRows.BuildRow(UiText.Name, Layout.Text(display.NickLabel)),
            OptionRows.BuildRow(UiText.Vehicle, Layout.Text(display.VehicleLabel)),
            OptionRows.BuildRow(UiText.BattlesFought, Layout.Text(display.BattleCountLabel)),
            Frames.BuildDivider(),
            Layout.Row(Layout.Text(display.BotNamesLabel), Layout.Space(), Layout.Text(display.BotVehiclesLabel)).Named("Bots"),
            Layout.Space(),
            statusNode.With(status));
    }

    /// <summary>Shows one of several values, with an arrow on each side for selecting another one.</summary>
    /// <param name="changeValue">Called with 1 for the next value, or -1 for the previous one.</param>
    private static Node BuildArrowSelector(Label valueLabel, Action<int> changeValue, Key previousKey = Key.None, Key nextKey = Key.None) =>
        Layout.Row().Gap(4).Named("OneOfMany").WithChildren(
            Buttons.BuildIconButton("Previous", IconSet.Left, () => changeValue(-1), Buttons.RowButtonHeight).WithShortcut(previousKey),
            Layout.Text(valueLabel).Width(ValueWidth),
            Buttons.BuildIconButton("Next", IconSet.Right, () => changeValue(1), Buttons.RowButtonHeight).WithShortcut(nextKey));

    private static Label CreateValueLabel() =>
        Labels.CreateLabel("", color: Theme.MutedText, alignment: Alignment.End, weight: FontWeight.SemiBold);

    /// <summary>The title of the menu. It has no back button, because this program only hosts bots.</summary>
    private static Node BuildTitle()
    {
        var title = Labels.CreateLabel(UiText.BotHost, Theme.TitleFontSize, weight: FontWeight.SemiBold, hasOutline: true);
        return Layout.Row(Layout.Text(title)).Height(Pages.HeaderHeight).PinToCorner(PinPoint.TopLeft).Named("Head");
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
            Backdrops.BuildEdgeGradients(topHeight: 150, bottomHeight: 0),
            header,
            Pages.BuildSidePanel(hasBalances: false, children).Gap(12),
        }.WithKeyboardNavigation(),
    };
}
