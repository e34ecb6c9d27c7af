namespace Fenwaith.Content;

/// <summary>
/// Elements that the social tabs share. Each tab has a chat or other contents on the left, and a list of players on the right.
/// </summary>
public static class SocialElements
{
    private const float ListWidth = 350, RowHeight = 54, Gap = 14;
    private const int MaxLineLength = 200;

    /// <param name="rules">The rules that show and hide parts of the tab.</param>
    public static Node BuildTab(ActualChatPanel tab, VisibilityRules rules, Node contentNode, Node listNode) =>
        Layout.CreateStretchedRow(contentNode.Grow(), listNode.Width(ListWidth)).Gap(30).Pad(24).Grow().With(rules).Named($"{tab}");

    /// <summary>A column with a heading or a search field, a list, and the buttons for the selected row.</summary>
    public static Node BuildList(Node header, Node rows, params ReadOnlySpan<Node> actions) =>
        Layout.Column(header, rows, Layout.Column(actions).BlockEarlyClicks()).Gap(Gap).Named("List");

    public static Node BuildHeading(Phrase text) =>
        Layout.Row(Layout.Text(text, Theme.LeadFontSize, weight: FontWeight.SemiBold)).Height(32);

    /// <param name="getDetails">Returns the small text at the end of the heading.</param>
    public static Node BuildHeading(Phrase text, Func<string> getDetails)
    {
        var label = Labels.CreateLabel("", Theme.SmallFontSize, Theme.MutedText, Alignment.End);
        return BuildHeading(text).WithChildren(Layout.Space(), Layout.Text(label))
            .With(new LiveLabel { Label = label, GetText = getDetails });
    }

    /// <param name="onRemoved">Called with a player's name when the cross in their row is pressed.</param>
    public static UserList CreatePlayerList(Func<IEnumerable<UserInfo>> getPlayers, Action<string>? onRemoved = null)
    {
        var rows = new RowList
        {
            CreateRow = () => PlayerRow.Build(onRemoved),
            FillRow = static (row, index) => row.Get<PlayerRow>()!.Show(row.GetAbove<UserList>()!, index),
            RowHeight = RowHeight,
        };
        return new UserList { Rows = rows, GetPlayers = getPlayers }.PlaceOn(ScrollViews.BuildList(rows));
    }

    /// <param name="sendMessage">Sends the message. Returns false if the text should stay in the text field, so that the player can correct
    /// it.</param>
    public static Node BuildChat(
        ActualChatPanel tab, Func<IEnumerable<ChatMessage>> getMessages, Func<string, bool> sendMessage, Phrase? hint = null)
    {
        var view = new ChatView { Tab = tab, Text = new(), GetMessages = getMessages };
        var entry = new TextEntry { MaxLength = MaxLineLength };
        var textField = TextFields.BuildFieldWithButton(entry, hint ?? UiText.WriteMessage, IconSet.Send, SubmitMessage);
        return ScrollViews.BuildChat(textField, view.Text).With(view);

        void SubmitMessage()
        {
            if (sendMessage(entry.Text)) entry.Text = "";
            // scrolls to the player's own message, or to the reason why it wasn't sent
            view.ScrollToNewest();
        }
    }

    /// <summary>
    /// Shows whether a row is selected. The background of a selected row has the outline that marks selected items on all screens.
    /// </summary>
    public static void ShowSelected(this RoundedPanel background, bool isSelected)
    {
        background.Color = isSelected ? Theme.RaisedSurface.Mix(Theme.PrimaryColor, 0.13f) : Theme.RaisedSurface.Fade(0.62f);
        background.BorderColor = isSelected ? Theme.PrimaryColor : Color.White.Fade(0.07f);
        background.BorderBottomColor = isSelected ? Theme.PrimaryColor : Color.White.Fade(0.03f);
        background.BorderWidth = isSelected ? Theme.SelectionBorderWidth : 1.25f;
    }

    /// <summary>A hint that is shown while there is no other content.</summary>
    public static Node BuildHint(VectorIcon icon, Phrase text) =>
        Layout.Column().Gap(18).CentreChildren().Grow().Named("Empty").WithChildren(
            Icons.BuildIcon(icon, 42, Theme.FaintText),
            Layout.BuildWrappedText(text, color: Theme.MutedText, alignment: Alignment.Centre).Width(400));

    /// <summary>A hint for a tab that has no chat yet. The latest system messages for the tab are shown below it.</summary>
    public static Node BuildHint(VectorIcon icon, Phrase text, ActualChatPanel tab)
    {
        var view = new ChatView
        {
            Tab = tab,
            Text = Labels.CreateLabel("").WithWrapping(),
            GetMessages = static () => [],
            MaxMessages = 5,
        };
        return BuildHint(icon, text).WithChildren(Layout.Text(view.Text).Width(400).With(view));
    }

    /// <summary>A loading indicator, shown until the server has answered.</summary>
    public static Node BuildLoadingIndicator(Phrase text) =>
        Layout.Column().Gap(16).CentreChildren().Grow().Named("Loading").WithChildren(
            ProgressBars.BuildLoadingIndicator(),
            Layout.Text(text, Theme.SmallFontSize, Theme.MutedText));

    private sealed class LiveLabel : Component
    {
        public required Label Label { get; init; }
        public required Func<string> GetText { get; init; }

        public override void OnFrame() => Label.Text = GetText();
    }

    /// <summary>Secondary buttons that together fill a row. Buttons with longer text are wider.</summary>
    public static Node BuildSecondaryButtons(params ReadOnlySpan<Node> buttons)
    {
        var row = Layout.Row().Gap(8).Named("Quiet");
        foreach (var button in buttons) row.Add(button.Pad(8, 0).Grow());
        return row;
    }
}
