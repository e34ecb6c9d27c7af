namespace Fenwaith.Content;

/// <summary>The inbox: a list of notifications, with the full text of the selected one and its buttons beside it.</summary>
internal static class InboxTab
{
    private const float RowHeight = 74;

    public static Node Build(PlayerInbox inbox, ClanAnswers clanAnswers, Platoon platoon, PlayerActions actions)
    {
        var rules = new VisibilityRules();
        var list = new NotificationList { Inbox = inbox };
        var rows = new RowList
        {
            CreateRow = () => NotificationRow.Build(list),
            FillRow = (row, index) => row.Get<NotificationRow>()!.Show(list, index),
            RowHeight = RowHeight,
        };
        list.Rows = rows;
        var view = new NotificationView(list, clanAnswers, platoon, actions);
        list.ShowNote = view.Show;
        return SocialElements.BuildTab(ChatTab.Notification, rules,
            Layout.Column(
                rules.ShowIf(() => inbox.Notes.Count > 0, ScrollViews.BuildList(rows)),
                rules.ShowIf(() => !inbox.IsLoaded, TabHints.BuildLoadingIndicator(UiText.FetchingMessages)),
                rules.ShowIf(IsEmpty, TabHints.Build(IconSet.Mail, UiText.InboxIsEmpty))),
            rules.ShowIf(() => !IsEmpty() || view.HasReply, Layout.Column(
                rules.ShowIf(() => list.ActualMessage != null, view.Build(rules)),
                rules.ShowIf(() => view.HasReply, Layout.Text(view.ReplyLabel))))).With(list);

        bool IsEmpty() => inbox.IsLoaded && inbox.Notes.Count == 0;
    }
}
