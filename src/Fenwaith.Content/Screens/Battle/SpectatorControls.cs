namespace Fenwaith.Content;

/// <summary>The panel for players whose vehicle is destroyed. They watch a teammate, or leave.</summary>
internal static class SpectatorControls
{
    public static SpectatorPanel Create(PlayerCommands commands)
    {
        var vehicleLabel = Labels.CreateLabel("", weight: FontWeight.SemiBold);
        var panel = Layout.Column(Layout.Text(vehicleLabel)).Gap(10).Pad(24, 14).CrossAlign(Alignment.Centre).Width(440)
            .With(Frames.CreatePanel()).Pin(PinPoint.BottomLeft, BattleScreen.Margin, BattleScreen.Margin).Named("Spectate");
        panel.IsOn = false;
        if (!SystemUtils.IsMobilePlatform) panel.Add(Layout.Text(UiText.HoldToLookAround, Theme.SmallFontSize, Theme.MutedText));
        var nextButton = Buttons.BuildPrimaryButton(
            UiText.NextPlayer, commands.WatchNextTeammate, height: Buttons.SecondaryButtonHeight);
        panel.Add(Dialogs.BuildAnswerButtons(
            nextButton.WithShortcut(Key.Space).WithKeyCap(UiText.SpaceKey),
            Buttons.BuildSecondaryButton(UiText.Leave, WindowManager.ShowWindowConfirmQuitGame)).Width(390));
        return new() { Node = panel, VehicleLabel = vehicleLabel };
    }
}
