using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>The inbox: a list of notifications, with the full text of the selected one and its buttons beside it.</summary>
internal static class InboxTab
{
    private const float RowHeight = 74;

    public static Node Build()
    {
        var rules = new VisibilityRules();
        var inbox = new NotificationList();
        var rows = new RowList
        {
            CreateRow = () => NotificationRow.Build(inbox),
            FillRow = (row, index) => row.Get<NotificationRow>()!.Show(inbox, index),
            RowHeight = RowHeight,
        };
        inbox.Rows = rows;
        var replyLabel = Frames.CreateLabel("", color: Theme.Gold, alignment: -1).WithWrapping();
        var messageView = BuildView(rules, inbox, replyLabel);
        return SocialElements.BuildTab(ActualChatPanel.Notification, rules,
            Layout.Column(
                rules.ShowIf(static () => NotificationController.Notes.Count > 0, ScrollViews.BuildList(rows)),
                rules.ShowIf(static () => !NotificationController.IsLoaded, SocialElements.BuildLoadingIndicator(UiText.FetchingMessages)),
                rules.ShowIf(IsEmpty, SocialElements.BuildHint(IconSet.Mail, UiText.InboxIsEmpty))),
            rules.ShowIf(() => !IsEmpty() || replyLabel.Text != "", Layout.Column(
                rules.ShowIf(() => inbox.ActualMessage != null, messageView),
                rules.ShowIf(() => replyLabel.Text != "", Layout.Text(replyLabel))))).With(inbox);

        static bool IsEmpty() => NotificationController.IsLoaded && NotificationController.Notes.Count == 0;
    }

    /// <summary>The full text of the selected notification, with its buttons.</summary>
    /// <param name="replyLabel">The label for the server's reply after the player has answered an invitation or a request.</param>
    private static Node BuildView(VisibilityRules rules, NotificationList inbox, Label replyLabel)
    {
        var senderLabel = Frames.CreateLabel("", alignment: -1, weight: FontWeight.SemiBold).WithEllipsis();
        var timeLabel = Frames.CreateLabel("", Theme.SmallFontSize, Theme.FaintText, alignment: -1);
        var textLabel = Frames.CreateLabel("", alignment: -1).WithWrapping();
        var messageView = Layout.Column().Gap(14).Grow().WithChildren(
            Layout.Column(Layout.Text(senderLabel), Layout.Text(timeLabel)).Gap(4),
            Frames.BuildDivider(),
            ScrollViews.BuildScrollView(Layout.Column(Layout.Text(textLabel))),
            rules.ShowIf(IsPrivateChat,
                Buttons.BuildPrimaryButton(UiText.OpenChat, () => PublicChatTab.StartPrivateChat(GetSender()), IconSet.Chat)),
            rules.ShowIf(() => IsPlatoonInvitation() && IsInvitationOpen(),
                Buttons.BuildPrimaryButton(UiText.Join, InviteSender, IconSet.Friends)),
            rules.ShowIf(() => IsPlatoonInvitation() && !IsInvitationOpen(),
                Buttons.BuildPrimaryButton(UiText.InviteToPlatoon, InviteSender, IconSet.Friends)),
            rules.ShowIf(IsClanMembershipRequest,
                Buttons.BuildPrimaryButton(UiText.Accept, () => SendAnswer(isAccepted: true), IconSet.Check).BlockEarlyClicks()),
            rules.ShowIf(IsClanMembershipRequest,
                Buttons.BuildSecondaryButton(UiText.Decline, () => SendAnswer(isAccepted: false)).BlockEarlyClicks()),
            rules.ShowIf(CanDelete, Buttons.BuildSecondaryButton(UiText.Delete, inbox.Delete).BlockEarlyClicks()));
        inbox.ShowNote = note =>
        {
            senderLabel.Text = PlayerName.EscapeMarkup(note.FromNick);
            timeLabel.Text = note.LocalTime;
            textLabel.Text = RichText.Escape(note.Text);
            replyLabel.Text = "";
        };
        return messageView;

        string? GetCode() => inbox.ActualMessage?.MessageCode;
        string GetSender() => inbox.ActualMessage!.FromNick;
        bool IsPrivateChat() => GetCode() is NoteCodes.Private or NoteCodes.PrivateInvitation && PublicChatTab.CanChatPrivately();
        bool IsPlatoonInvitation() => GetCode() == NoteCodes.PlatoonInvitation;
        bool IsInvitationOpen() => PlatoonController.IsInvited && PlatoonController.PlatoonFriendName == inbox.ActualMessage?.FromNick;
        bool IsClanMembershipRequest() => GetCode() is NoteCodes.ClanInvitation or NoteCodes.ClanRequest;
        bool CanDelete() => GetCode() != NoteCodes.FromServer && !IsClanMembershipRequest();

        void InviteSender() => PublicChatTab.InviteToPlatoon(GetSender());

        void SendAnswer(bool isAccepted)
        {
            if (inbox.ActualMessage is { } note) ClanAnswers.Answer(note, isAccepted, result => replyLabel.Text = result);
        }
    }

    /// <summary>Returns the icon and the colour for a kind of notification.</summary>
    internal static (VectorIcon Icon, Color Color) GetIcon(string code) => code switch
    {
        NoteCodes.Private or NoteCodes.PrivateInvitation => (IconSet.Chat, Theme.TextColor),
        NoteCodes.PlatoonInvitation => (IconSet.Friends, Theme.SuccessColor),
        NoteCodes.WarDeclaration => (IconSet.Flag, Theme.Enemy),
        NoteCodes.FromServer or NoteCodes.FromServerToPlayer => (IconSet.Mail, Theme.MutedText),
        _ => (IconSet.Clan, Theme.Gold),
    };
}
