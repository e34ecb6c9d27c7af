namespace Fenwaith.Content;

/// <summary>
/// Elements that the social tabs share. Each tab has a chat or other contents on the left, and a list of players on the right.
/// </summary>
public static class SocialParts
{
    private const float ListWidth = 350, RowHeight = 54, Gap = 14;
    private const int MaxLineLength = 200;

    /// <param name="when">The rules that show and hide parts of the tab.</param>
    public static Node Tab(ActualChatPanel tab, VisibilityRules when, Node view, Node list) =>
        Kit.Columns(view.Grow(), list.Width(ListWidth)).Gap(30).Pad(24).Grow().With(when).Named($"{tab}");

    /// <summary>A column with a heading or a search field, a list, and the buttons for the selected row.</summary>
    public static Node List(Node top, Node rows, params ReadOnlySpan<Node> actions) =>
        Kit.Column(top, rows, Kit.Column(actions).EnabledOnceSeen()).Gap(Gap).Named("List");

    public static Node Heading(Phrase words) => Kit.Row(Kit.Text(words, Theme.Lead, weight: FontWeight.SemiBold)).Height(32);

    /// <param name="more">Returns the small text at the end of the heading.</param>
    public static Node Heading(Phrase words, Func<string> more)
    {
        var heading = Heading(words).And(Kit.Space(), Kit.Text(out var label, Theme.Small, Theme.Soft, side: 1));
        return heading.With(new LiveLabel { Label = label, Text = more });
    }

    /// <param name="denied">Called with a player's name when the cross in their row is pressed.</param>
    public static Node PlayerList(Func<IEnumerable<UserInfo>> source, out UserList list, Action<string>? denied = null)
    {
        UserList people = null!;
        var rows = new RowList
        {
            CreateRow = () => PlayerRow.Build(() => people, denied),
            FillRow = (row, number) => row.Get<PlayerRow>()!.Show(people, number),
            RowHeight = RowHeight,
        };
        list = people = new() { Rows = rows, Source = source };
        return Scrolls.List(rows).With(people);
    }

    /// <param name="send">Sends the message. Returns false if the text should stay in the text field, so that the player can correct
    /// it.</param>
    public static Node Chat(
        ActualChatPanel tab, Func<IEnumerable<ChatMessage>> lines, Func<string, bool> send, Phrase? hint = null)
    {
        var view = new ChatView { Tab = tab, Text = new(), Lines = lines };
        var entry = new TextEntry { MaxLength = MaxLineLength };
        var writing = Entries.Writing(entry, hint ?? Words.WriteMessage, IconSet.Send, Send);
        return Scrolls.Chat(writing, view.Text).With(view);

        void Send()
        {
            if (send(entry.Text)) entry.Text = "";
            view.ShowNewest(); // the player's own message, or the reason why it wasn't sent
        }
    }

    /// <summary>
    /// Shows whether a row is selected. The background of a selected row has the outline that marks selected items on all screens.
    /// </summary>
    public static void ShowSelected(this RoundBox ground, bool isChosen)
    {
        ground.Color = isChosen ? Theme.Raised.Mix(Theme.Action, 0.13f) : Theme.Raised.Fade(0.62f);
        ground.BorderColor = isChosen ? Theme.Action : Color.White.Fade(0.07f);
        ground.LineBottom = isChosen ? Theme.Action : Color.White.Fade(0.03f);
        ground.LineWidth = isChosen ? Theme.SelectionLineWidth : 1.25f;
    }

    /// <summary>A hint that is shown while there is no other content.</summary>
    public static Node Hint(VectorIcon sign, Phrase text) =>
        Kit.Column().Gap(18).CrossAlign(0).Align(0).Grow().Named("Empty").And(
            Parts.Icon(sign, 42, Theme.Faint),
            Kit.Lines(text, color: Theme.Soft, side: 0).Width(400));

    /// <summary>A hint for a tab that has no chat yet. The latest system messages for the tab are shown below it.</summary>
    public static Node Hint(VectorIcon sign, Phrase text, ActualChatPanel tab)
    {
        var news = Kit.Lines(out var told).Width(400);
        var view = new ChatView { Tab = tab, Text = told, Lines = static () => [], MaxMessages = 5 };
        return Hint(sign, text).And(news.With(view));
    }

    /// <summary>A loading indicator, shown until the server has answered.</summary>
    public static Node Loading(Phrase text) => Kit.Column().Gap(16).CrossAlign(0).Align(0).Grow().Named("Loading").And(
        Parts.Waiting(),
        Kit.Text(text, Theme.Small, Theme.Soft));

    private sealed class LiveLabel : Component
    {
        public required Label Label { get; init; }
        public required Func<string> Text { get; init; }

        public override void Frame() => Label.Text = Text();
    }

    /// <summary>Secondary buttons that together fill a row. Buttons with longer text are wider.</summary>
    public static Node SecondaryButtons(params ReadOnlySpan<Node> buttons)
    {
        var row = Kit.Row().Gap(8).Named("Quiet");
        foreach (var button in buttons) row.Add(button.Pad(8, 0).Grow());
        return row;
    }
}
