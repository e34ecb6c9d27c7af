namespace Fenwaith.Content;

/// <summary>Builds what shows how the lobby fills: a headline, a mark and the number of players, and the time left.</summary>
internal static class LobbyStatus
{
    /// <param name="countdownText">The text beside the countdown. It says what happens when the countdown ends.</param>
    /// <param name="slotWidth">Width in pixels of the mark for each player.</param>
    /// <returns>The elements, and the component that updates them, which has to be added to the screen.</returns>
    public static (LobbyPanel Panel, Node Node) Build(Phrase countdownText, float slotWidth)
    {
        var panel = CreatePanel(countdownText);
        var slots = panel.SlotMarks.Select(slot => new Node("Place") { slot }.Size(slotWidth, 10));
        var playerCount = Layout.Row().Gap(12).Named("Count").WithChildren(
            Icons.BuildIcon(IconSet.Friends, 26, Theme.MutedText),
            Layout.Text(panel.PlayerCountLabel));
        var timeLeft = Layout.Row().Gap(10).Named("Time").WithChildren(
            Icons.BuildIcon(IconSet.Clock, 24, Theme.MutedText),
            Layout.Text(panel.TimeCaptionLabel),
            Layout.Text(panel.TimeLabel));
        panel.RoomInfoNode.WithChildren(
            Layout.Row([.. slots]).Gap(slotWidth / 5).Named("Places"),
            Layout.Column().Gap(12).CrossAlign(Alignment.Centre).WithChildren(
                Layout.Row(playerCount, timeLeft).Gap(34),
                panel.AdviceNode));
        var node = Layout.Column(Layout.Text(panel.HeadlineLabel), panel.RoomInfoNode)
            .Gap(16).CrossAlign(Alignment.Centre).Named("State");
        return (panel, node);
    }

    private static LobbyPanel CreatePanel(Phrase countdownText) => new()
    {
        HeadlineLabel = Labels.CreateLabel("", Theme.HeadFontSize, weight: FontWeight.Bold, hasOutline: true),
        RoomInfoNode = Layout.Column().Gap(16).CrossAlign(Alignment.Centre).Named("Room"),
        AdviceNode = BuildAdvice(),
        SlotMarks = [.. Enumerable.Range(0, AppConstant.MaxGamePlayers).Select(static _ => new RoundedPanel { Radius = 5 })],
        TakenSlotColor = Theme.PrimaryColor,
        FreeSlotColor = Color.White.Fade(0.16f),
        PlayerCountLabel = Labels.CreateLabel("", Theme.LeadFontSize, weight: FontWeight.SemiBold),
        TimeCaptionLabel = Labels.CreateLabel(countdownText, Theme.LeadFontSize),
        TimeLabel = Labels.CreateNumberLabel("", Theme.LeadFontSize),
    };

    /// <summary>Advice for friends. It is hidden until the lobby shows it.</summary>
    private static Node BuildAdvice()
    {
        var advice = Layout.Text(UiText.FriendsMayBeEnemies, Theme.BodyFontSize, Theme.MutedText);
        advice.IsOn = false;
        return advice;
    }
}
