namespace Fenwaith.Content;

/// <summary>
/// A row with a notification in the inbox. It shows the kind of the notification, its sender and the beginning of its text. Notifications
/// that have been read are fainter.
/// </summary>
internal sealed class NoteRow : Component
{
    private readonly RoundBox _background = new() { Radius = 9 };
    private readonly RoundBox _disc = new() { Radius = 22 };
    private readonly Icon _icon = new();
    private readonly Label _sender = Frames.Text("", side: -1).WithEllipsis();
    private readonly Label _timeLabel = Frames.Text("", Theme.Tiny, Theme.Faint);
    private readonly Label _text = Frames.Text("", Theme.Small, side: -1).WithEllipsis();
    private int _number;

    public static Node Build(NotificationList inbox)
    {
        var row = new NoteRow();
        var node = Kit.Row().Gap(14).Pad(15, 0).With(row._background, row).Named("Note").And(
            new Node("Kind") { row._disc, new Node("Sign") { row._icon }.Fill(10) }.Size(44, 44),
            Kit.Column().Gap(4).Grow().And(
                Kit.Row(Kit.Text(row._sender).Grow(), Kit.Text(row._timeLabel)),
                Kit.Text(row._text)));
        return node.Clickable(() => inbox.OnClick(row._number), Frames.HoverBackground(9));
    }

    public void Show(NotificationList inbox, int number)
    {
        _number = number;
        var note = inbox[number];
        var (sign, color) = InboxTab.GetIcon(note.MessageCode);
        _icon.Shape = sign;
        _icon.Color = color.Fade(note.IsRead ? 0.5f : 1);
        _disc.Color = color.Fade(0.17f);
        _sender.Text = PlayerName.EscapeMarkup(note.FromNick);
        _sender.Color = note.IsRead ? Theme.Soft : Theme.Text;
        _sender.Weight = note.IsRead ? FontWeight.Medium : FontWeight.SemiBold;
        _text.Text = RichText.Escape(note.Text);
        _text.Color = note.IsRead ? Theme.Faint : Theme.Soft;
        _timeLabel.Text = note.LocalTime;
        _background.ShowSelected(inbox.ActualMessage == note);
    }
}
