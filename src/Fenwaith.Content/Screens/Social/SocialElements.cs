namespace Fenwaith.Content;

/// <summary>Elements that the social tabs share. Most tabs have a chat, and a list of players beside it.</summary>
public static class SocialElements
{
    private const float ListWidth = 350, RowHeight = 54, Gap = 14;

    public static Node BuildTab(ChatTab tab, VisibilityRules rules, Node contentNode, Node listNode) =>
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

    /// <summary>Secondary buttons that together fill a row. Buttons with longer text are wider.</summary>
    public static Node BuildSecondaryButtons(params ReadOnlySpan<Node> buttons)
    {
        var row = Layout.Row().Gap(8).Named("Quiet");
        foreach (var button in buttons) row.Add(button.Pad(8, 0).Grow());
        return row;
    }

    private sealed class LiveLabel : Component
    {
        public required Label Label { get; init; }
        public required Func<string> GetText { get; init; }

        public override void OnFrame() => Label.Text = GetText();
    }
}
