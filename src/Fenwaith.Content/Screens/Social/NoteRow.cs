namespace Fenwaith.Content;

/// <summary>A note in the inbox: what it is about, from whom, and how it begins. Those that were read stand back.</summary>
internal sealed class NoteRow : Component
{
    private readonly Plate _ground = new() { Radius = 9 }, _disc = new() { Radius = 22 };
    private readonly Sign _sign = new();
    private readonly Label _sender = Frames.Text("", side: -1), _time = Frames.Text("", Theme.Tiny, Theme.Faint), _text = Frames.Text("", Theme.Small, side: -1);
    private int _number;

    public static Node Make(NotificationList inbox)
    {
        var row = new NoteRow();
        (row._sender.Fit, row._text.Fit) = (TextFit.Cut, TextFit.Cut);
        return Kit.Row(
            new Node("Kind") { row._disc, new Node("Sign") { row._sign }.Fill(10) }.Size(44, 44),
            Kit.Column(Kit.Row(Kit.Text(row._sender).Grow(), Kit.Text(row._time)), Kit.Text(row._text)).Gap(4).Grow()).Gap(14).Pad(15, 0)
            .With(row._ground, row).Press(() => inbox.OnClick(row._number), Frames.Bare(9)).Named("Note");
    }

    public void Show(NotificationList inbox, int number)
    {
        var note = NotificationController.Notes[number];
        var ((sign, color), isChosen) = (InboxTab.LookOf(note.MessageCode), inbox.ActualMessage == note);
        _number = number;
        (_sign.Sketch, _sign.Color, _disc.Color) = (sign, color.Fade(note.IsRead ? 0.5f : 1), color.Fade(0.17f));
        (_sender.Text, _sender.Color, _sender.Weight) = (PlayerName.Shown(note.FromNick), note.IsRead ? Theme.Soft : Theme.Text, note.IsRead ? FontWeight.Medium : FontWeight.SemiBold);
        (_text.Text, _text.Color, _time.Text) = (RichText.Escape(note.Text), note.IsRead ? Theme.Faint : Theme.Soft, note.LocalTime);
        _ground.ShowChosen(isChosen);
    }
}
