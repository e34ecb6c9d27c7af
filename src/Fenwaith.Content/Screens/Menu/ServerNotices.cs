namespace Fenwaith.Content;

/// <summary>Notices that are shown while there is a problem, for example while the server is unreachable.</summary>
public static class ServerNotices
{
    public static Node BuildForMenu()
    {
        var notice = Create();
        notice.MessageNode.Height(40).With(Frames.CreatePanel(radius: 20)).Pin(PinPoint.Top, insetY: 104);
        return new Node("ServerNotice") { notice }.Fill().WithChildren(notice.MessageNode);
    }

    /// <returns>The component that shows and hides the notice. It has to be on a node that stays active.</returns>
    public static ServerNotice Create()
    {
        var text = Labels.CreateLabel(UiText.ServerUnreachable, Theme.SmallFontSize, alignment: Alignment.Start);
        var line = Layout.Row(Icons.BuildIcon(IconSet.Warning, 20, Theme.PrimaryColor), Layout.Text(text)).Gap(12).Pad(18, 0);
        line.IsOn = false;
        return new() { MessageNode = line, Text = text };
    }
}
