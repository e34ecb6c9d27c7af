namespace Fenwaith.Content;

/// <summary>A row with a notification: its kind, sender and first words. Read ones are fainter.</summary>
internal sealed class NotificationRow : Component
{
    private readonly RoundedPanel _background = RowBackground.Create();
    private readonly RoundedPanel _iconBackground = new() { Radius = 22 };
    private readonly Icon _icon = new();
    private readonly Label _senderLabel = Labels.CreateLabel("", alignment: Alignment.Start).WithEllipsis();
    private readonly Label _timeLabel = Labels.CreateLabel("", Theme.TinyFontSize, Theme.FaintText);
    private readonly Label _textLabel = Labels.CreateLabel("", Theme.SmallFontSize, alignment: Alignment.Start).WithEllipsis();
    private int _index;

    public static Node Build(NotificationList inbox)
    {
        var row = new NotificationRow();
        var node = Layout.Row().Gap(14).Pad(15, 0).With(row._background, row).Named("Note").WithChildren(
            new Node("Kind") { row._iconBackground, new Node("Sign") { row._icon }.Fill(10) }.Size(44, 44),
            Layout.Column().Gap(4).Grow().WithChildren(
                Layout.Row(Layout.Text(row._senderLabel).Grow(), Layout.Text(row._timeLabel)),
                Layout.Text(row._textLabel)));
        return node.MakeClickable(() => inbox.OnClick(row._index), Frames.CreateHoverBackground(RowBackground.Radius));
    }

    public void Show(NotificationList inbox, int index)
    {
        _index = index;
        var note = inbox[index];
        var (icon, color) = GetIcon(note.MessageCode);
        _icon.Shape = icon;
        _icon.Color = color.Fade(note.IsRead ? 0.5f : 1);
        _iconBackground.Color = color.Fade(0.17f);
        _senderLabel.Text = PlayerName.EscapeMarkup(note.FromNick);
        _senderLabel.Color = note.IsRead ? Theme.MutedText : Theme.TextColor;
        _senderLabel.Weight = note.IsRead ? FontWeight.Medium : FontWeight.SemiBold;
        _textLabel.Text = RichText.Escape(note.Text);
        _textLabel.Color = note.IsRead ? Theme.FaintText : Theme.MutedText;
        _timeLabel.Text = note.LocalTime;
        _background.ShowSelected(inbox.ActualMessage == note);
    }

    private static (VectorIcon Icon, Color Color) GetIcon(string code) => code switch
    {
        NoteCodes.Private or NoteCodes.PrivateInvitation => (IconSet.Chat, Theme.TextColor),
        NoteCodes.PlatoonInvitation => (IconSet.Friends, Theme.SuccessColor),
        NoteCodes.WarDeclaration => (IconSet.Flag, Theme.Enemy),
        NoteCodes.FromServer or NoteCodes.FromServerToPlayer => (IconSet.Mail, Theme.MutedText),
        _ => (IconSet.Clan, Theme.Gold),
    };
}
