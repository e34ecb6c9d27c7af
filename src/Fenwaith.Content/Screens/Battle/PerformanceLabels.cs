namespace Fenwaith.Content;

/// <summary>The small numbers in the upper right corner of a battle: the player's ping, and the frame rate.</summary>
internal static class PerformanceLabels
{
    public static Node BuildPing()
    {
        var label = Labels.CreateNumberLabel("", Theme.SmallFontSize, alignment: Alignment.End, hasOutline: true);
        var pingLabel = new PingLabel
        {
            Label = label,
            GoodColor = Theme.SuccessColor,
            MediumColor = Theme.PrimaryColor,
            BadColor = Theme.DangerColor,
        };
        // The ping is in a corner that vehicle names rarely cover.
        return Layout.Row(Layout.Text(label)).With(pingLabel).Pin(PinPoint.TopRight, 88, 38).Named("Ping");
    }

    public static FrameRateLabel CreateFrameRate()
    {
        var label = Labels.CreateNumberLabel("", Theme.SmallFontSize, alignment: Alignment.End, hasOutline: true);
        var node = Layout.Text(label).Pin(PinPoint.TopRight, BattleScreen.Margin, 88).Named("Fps");
        var frameRate = new FrameRateLabel { Label = label }.PlaceOn(node);
        frameRate.Node.IsOn = AppManager.IsDebugFps;
        return frameRate;
    }
}
