using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>The inbox: a list of notifications, with the full text of the selected one and its buttons beside it.</summary>
internal static class InboxTab
{
    private const float RowHeight = 74;

    public static Node Build()
    {
        var when = new VisibilityRules();
        var inbox = new NotificationList();
        var rows = new RowList
        {
            CreateRow = () => NoteRow.Build(inbox),
            FillRow = (row, number) => row.Get<NoteRow>()!.Show(inbox, number),
            RowHeight = RowHeight,
        };
        inbox.Rows = rows;
        var told = Frames.Text("", color: Theme.Gold, side: -1).Wrapped();
        var whole = BuildView(when, inbox, told);
        return SocialParts.Tab(ActualChatPanel.Notification, when,
            Kit.Column(
                when.If(static () => NotificationController.Notes.Count > 0, Scrolls.List(rows)),
                when.If(static () => !NotificationController.IsLoaded, SocialParts.Loading(Words.FetchingMessages)),
                when.If(IsEmpty, SocialParts.Hint(IconSet.Mail, Words.InboxIsEmpty))),
            when.If(() => !IsEmpty() || told.Text != "", Kit.Column(
                when.If(() => inbox.ActualMessage != null, whole),
                when.If(() => told.Text != "", Kit.Text(told))))).With(inbox);

        static bool IsEmpty() => NotificationController.IsLoaded && NotificationController.Notes.Count == 0;
    }

    /// <summary>The full text of the selected notification, with its buttons.</summary>
    /// <param name="told">The label for the server's reply after the player has answered an invitation or a request.</param>
    private static Node BuildView(VisibilityRules when, NotificationList inbox, Label told)
    {
        var sender = Frames.Text("", side: -1, weight: FontWeight.SemiBold).WithEllipsis();
        var whole = Kit.Column().Gap(14).Grow().And(
            Kit.Column(Kit.Text(sender), Kit.Text(out var time, Theme.Small, Theme.Faint, side: -1)).Gap(4),
            Frames.Rule(),
            Scrolls.View(Kit.Column(Kit.Lines(out var text, side: -1))),
            when.If(IsTalk, Buttons.Main(Words.OpenChat, () => PublicChatTab.StartPrivateChat(Sender()), IconSet.Chat)),
            when.If(() => IsPlatoon() && IsWaiting(), Buttons.Main(Words.Join, Invite, IconSet.Friends)),
            when.If(() => IsPlatoon() && !IsWaiting(),
                Buttons.Main(Words.InviteToPlatoon, Invite, IconSet.Friends)),
            when.If(IsClanQuestion,
                Buttons.Main(Words.Accept, () => Answer(isWelcome: true), IconSet.Check).EnabledOnceSeen()),
            when.If(IsClanQuestion,
                Buttons.Secondary(Words.Decline, () => Answer(isWelcome: false)).EnabledOnceSeen()),
            when.If(CanDelete, Buttons.Secondary(Words.Delete, inbox.Delete).EnabledOnceSeen()));
        inbox.Shown = note =>
        {
            sender.Text = PlayerName.EscapeMarkup(note.FromNick);
            time.Text = note.LocalTime;
            text.Text = RichText.Escape(note.Text);
            told.Text = "";
        };
        return whole;

        string? Code() => inbox.ActualMessage?.MessageCode;
        string Sender() => inbox.ActualMessage!.FromNick;
        bool IsTalk() => Code() is NoteCodes.Private or NoteCodes.PrivateInvitation && PublicChatTab.CanChatPrivately();
        bool IsPlatoon() => Code() == NoteCodes.PlatoonInvitation;
        bool IsWaiting() => PlatoonController.IsInvited && PlatoonController.PlatoonFriendName == inbox.ActualMessage?.FromNick;
        bool IsClanQuestion() => Code() is NoteCodes.ClanInvitation or NoteCodes.ClanRequest;
        bool CanDelete() => Code() != NoteCodes.FromServer && !IsClanQuestion();

        void Invite() => PublicChatTab.Invite(Sender());

        void Answer(bool isWelcome)
        {
            if (inbox.ActualMessage is { } note) ClanManager.Answer(note, isWelcome, result => told.Text = result);
        }
    }

    /// <summary>Returns the icon and the colour for a kind of notification.</summary>
    internal static (VectorIcon Sign, Color Color) GetIcon(string code) => code switch
    {
        NoteCodes.Private or NoteCodes.PrivateInvitation => (IconSet.Chat, Theme.Text),
        NoteCodes.PlatoonInvitation => (IconSet.Friends, Theme.Good),
        NoteCodes.WarDeclaration => (IconSet.Flag, Theme.Enemy),
        NoteCodes.FromServer or NoteCodes.FromServerToOne => (IconSet.Mail, Theme.Soft),
        _ => (IconSet.Clan, Theme.Gold),
    };
}
