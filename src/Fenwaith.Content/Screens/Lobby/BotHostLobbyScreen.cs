namespace Fenwaith.Content;

/// <summary>The lobby in which a bot host waits for players. It shows the host, and all bots in its room.</summary>
public static class BotHostLobbyScreen
{
    private const float TextWidth = Pages.SidePanelWidth - 60; // the side panel without its margins

    [Scene(AppConstant.SceneLobbyAI)]
    internal static Node Build()
    {
        var (stage, vehicle) = LobbyStage.Build(BotHostPanel.CameraOffset);
        var (status, statusNode) = LobbyStatus.Build(UiText.TimeUntilFull, slotWidth: 32);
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
        return BotHostPanel.BuildScreen("BotHostLobby", stage, lobby, Pages.BuildHeader(UiText.BotHost, lobby.OnClickBackButton),
            OptionRows.BuildRow(UiText.Name, Layout.Text(display.NickLabel)),
            OptionRows.BuildRow(UiText.Vehicle, Layout.Text(display.VehicleLabel)),
            OptionRows.BuildRow(UiText.BattlesFought, Layout.Text(display.BattleCountLabel)),
            Frames.BuildDivider(),
            Layout.Row(Layout.Text(display.BotNamesLabel), Layout.Space(), Layout.Text(display.BotVehiclesLabel)).Named("Bots"),
            Layout.Space(),
            statusNode.With(status));
    }

    private static Label CreateValueLabel() =>
        Labels.CreateLabel("", color: Theme.MutedText, alignment: Alignment.End, weight: FontWeight.SemiBold);
}
