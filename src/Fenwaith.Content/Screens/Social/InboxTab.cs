using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>All notes as rows; the whole text of the chosen one stands beside them, with what can be done about it.</summary>
internal static class InboxTab
{
    private const float RowHeight = 74;

    public static Node Build()
    {
        var (when, inbox) = (new ShownWhile(), new NotificationList());
        var rows = new RowList { Make = () => NoteRow.Make(inbox), Fill = (row, number) => row.Get<NoteRow>()!.Show(inbox, number), RowHeight = RowHeight };
        inbox.Rows = rows;
        var told = Frames.Text("", color: Theme.Gold, side: -1).Wrapped();
        var (sender, time, text) = (Frames.Text("", side: -1, weight: FontWeight.SemiBold), Frames.Text("", Theme.Small, Theme.Faint, side: -1), Frames.Text("", side: -1).Wrapped());
        sender.Fit = TextFit.Cut;
        var whole = Kit.Column(Kit.Column(Kit.Text(sender), Kit.Text(time)).Gap(4), Frames.Rule(), Scrolls.View(Kit.Column(Kit.Text(text))),
            when.If(() => Code() is NoteCodes.Private or NoteCodes.PrivateInvitation && !ChatPanelController.IsClosed(ActualChatPanel.Private), Buttons.Main(Words.OpenChat, () => PublicChatTab.Talk(inbox.ActualMessage!.FromNick), Signs.Chat)),
            when.If(() => Code() == NoteCodes.PlatoonInvitation && IsWaiting(), Buttons.Main(Words.Join, () => PublicChatTab.Invite(inbox.ActualMessage!.FromNick), Signs.Friends)),
            when.If(() => Code() == NoteCodes.PlatoonInvitation && !IsWaiting(), Buttons.Main(Words.InviteToPlatoon, () => PublicChatTab.Invite(inbox.ActualMessage!.FromNick), Signs.Friends)),
            when.If(IsClanQuestion, Buttons.Main(Words.Accept, () => Answer(isWelcome: true), Signs.Check).WhenSeen()),
            when.If(IsClanQuestion, Buttons.Quiet(Words.Decline, () => Answer(isWelcome: false)).WhenSeen()),
            when.If(() => Code() != NoteCodes.FromServer && !IsClanQuestion(), Buttons.Quiet(Words.Delete, inbox.Delete).WhenSeen())).Gap(14);
        inbox.Shown = note =>
        {
            (sender.Text, time.Text, text.Text) = (PlayerName.Shown(note.FromNick), note.LocalTime, RichText.Escape(note.Text));
            told.Text = "";
        };
        return SocialParts.Tab(ActualChatPanel.Notification, when, Kit.Column(
                when.If(static () => NotificationController.Notes.Count > 0, Scrolls.List(rows)),
                when.If(static () => !NotificationController.IsLoaded, SocialParts.Loading(Words.FetchesNotes)),
                when.If(static () => NotificationController.IsLoaded && NotificationController.Notes.Count == 0, SocialParts.Empty(Signs.Mail, Words.InboxIsEmpty))),
            Kit.Column(when.If(() => inbox.ActualMessage != null, whole.Grow()), when.If(() => told.Text != "", Kit.Text(told)))).With(inbox);

        void Answer(bool isWelcome)
        {
            if (inbox.ActualMessage is { } note) ClanManager.Answer(note, isWelcome, result => told.Text = result);
        }

        bool IsClanQuestion() => Code() is NoteCodes.ClanInvitation or NoteCodes.ClanRequest;
        bool IsWaiting() => PlatoonController.IsInvited && PlatoonController.PlatoonFriendName == inbox.ActualMessage?.FromNick;
        string? Code() => inbox.ActualMessage?.MessageCode;
    }

    /// <summary>What a note is about has its own sign and colour.</summary>
    internal static (Sketch Sign, Color Color) LookOf(string code) => code switch
    {
        NoteCodes.Private or NoteCodes.PrivateInvitation => (Signs.Chat, Theme.Text),
        NoteCodes.PlatoonInvitation => (Signs.Friends, Theme.Good),
        NoteCodes.WarDeclaration => (Signs.Flag, Theme.Enemy),
        NoteCodes.FromServer or NoteCodes.FromServerToOne => (Signs.Mail, Theme.Soft),
        _ => (Signs.Clan, Theme.Gold),
    };
}
