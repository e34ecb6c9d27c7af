namespace Fenwaith.Content;

/// <summary>The menu of a bot host, with its settings. <see cref="BotHostLobbyScreen"/> follows it.</summary>
public static class BotHostMenuScreen
{
    private const float EntryWidth = 340, ValueWidth = 260, RowHeight = 44;

    [Scene(AppConstant.SceneMenuAI)]
    internal static Node Build()
    {
        var (stage, vehicle) = LobbyStage.Build(BotHostPanel.CameraOffset);
        var menu = new BotHostMenu
        {
            Vehicle = vehicle,
            VehicleNameLabel = Labels.CreateLabel("", weight: FontWeight.SemiBold),
            VehicleIdEntry = new() { MaxLength = 8 },
            // filled below, because its switch needs the menu
            SameVehicleOption = Layout.Row().Height(RowHeight).Named("OnlyOne"),
            RegionLabel = Labels.CreateLabel("", weight: FontWeight.SemiBold),
            AccuracyLabels = [.. UiText.EnemyTiersByLeague.Select(static _ => Labels.CreateLabel("", weight: FontWeight.SemiBold))],
            TimeLeftLabel = Labels.CreateNumberLabel("", Theme.SmallFontSize, Theme.MutedText),
        };
        var settings = BotHostSettings.Current;
        var nameEntry = new TextEntry { MaxLength = TextRules.MaxNickLength, Text = settings.ChosenName };
        nameEntry.Edited = () => menu.SetNick(nameEntry.Text);
        menu.VehicleIdEntry.Edited = menu.OnVehicleIdEntered;
        return BotHostPanel.BuildScreen("BotHost", stage, menu, BuildTitle(),
            OptionRows.BuildRow(UiText.Name, BuildEntry(nameEntry, UiText.NewNameForEachBattle)),
            OptionRows.BuildRow(UiText.Vehicle,
                BuildArrowSelector(menu.VehicleNameLabel, menu.ChangeVehicle, Key.Left, Key.Right)),
            OptionRows.BuildRow(UiText.TankId, BuildEntry(menu.VehicleIdEntry)),
            menu.SameVehicleOption.WithChildren(
                Layout.Text(UiText.SameVehicleForAllBots),
                Layout.Space(),
                InputControls.BuildSwitch(settings.BotsDriveSelectedVehicle, menu.SetSameVehicle)),
            OptionRows.BuildRow(UiText.Region, BuildArrowSelector(menu.RegionLabel, menu.ChangeRegion)),
            // a bot host starts silently
            OptionRows.BuildRow(UiText.Sound, InputControls.BuildSwitch(isOn: false, menu.SetAudio)),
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

    /// <summary>Shows one of several values, with an arrow on each side for selecting another one.</summary>
    /// <param name="changeValue">Called with 1 for the next value, or -1 for the previous one.</param>
    private static Node BuildArrowSelector(Label valueLabel, Action<int> changeValue, Key previousKey = Key.None, Key nextKey = Key.None) =>
        Layout.Row().Gap(4).Named("OneOfMany").WithChildren(
            Buttons.BuildIconButton("Previous", IconSet.Left, () => changeValue(-1), Buttons.RowButtonHeight).WithShortcut(previousKey),
            Layout.Text(valueLabel).Width(ValueWidth),
            Buttons.BuildIconButton("Next", IconSet.Right, () => changeValue(1), Buttons.RowButtonHeight).WithShortcut(nextKey));

    /// <summary>The title of the menu. It has no back button, because this program only hosts bots.</summary>
    private static Node BuildTitle()
    {
        var title = Labels.CreateLabel(UiText.BotHost, Theme.TitleFontSize, weight: FontWeight.SemiBold, hasOutline: true);
        return Layout.Row(Layout.Text(title)).Height(Pages.HeaderHeight).PinToCorner(PinPoint.TopLeft).Named("Head");
    }
}
