namespace Fenwaith.Content;

/// <summary>What the social tabs show while they have no other content.</summary>
internal static class TabHints
{
    public static Node Build(VectorIcon icon, Phrase text) =>
        Layout.Column().Gap(18).CentreChildren().Grow().Named("Empty").WithChildren(
            Icons.BuildIcon(icon, 42, Theme.FaintText),
            Layout.BuildWrappedText(text, color: Theme.MutedText, alignment: Alignment.Centre).Width(400));

    /// <summary>A hint for a tab that has no chat yet. The latest system messages for the tab are shown below it.</summary>
    public static Node BuildWithNotices(VectorIcon icon, Phrase text, ChatTab tab)
    {
        var view = new ChatView
        {
            Tab = tab,
            Text = Labels.CreateLabel("").WithWrapping(),
            GetMessages = static () => [],
            MaxMessages = 5,
        };
        return Build(icon, text).WithChildren(Layout.Text(view.Text).Width(400).With(view));
    }

    public static Node BuildLoadingIndicator(Phrase text) =>
        Layout.Column().Gap(16).CentreChildren().Grow().Named("Loading").WithChildren(
            ProgressBars.BuildLoadingIndicator(),
            Layout.Text(text, Theme.SmallFontSize, Theme.MutedText));
}
