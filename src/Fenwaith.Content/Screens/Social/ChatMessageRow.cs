namespace Fenwaith.Content;

/// <summary>A row with a message of the public chat, on the page for moderators.</summary>
internal sealed class ChatMessageRow : Component
{
    private const float NameWidth = 240;

    private readonly RoundedPanel _background = RowBackground.Create();
    private readonly BanMessageController _message = new()
    {
        UserName = Labels.CreateLabel("", alignment: Alignment.Start, weight: FontWeight.SemiBold).WithEllipsis(),
        Content = Labels.CreateLabel("", color: Theme.MutedText, alignment: Alignment.Start).WithEllipsis(),
    };
    private int _index;

    public static Node Build()
    {
        var row = new ChatMessageRow();
        var node = Layout.Row().Gap(10).Pad(15, 0).With(row._background, row, row._message).Named("Said").WithChildren(
            Layout.Text(row._message.UserName).Width(NameWidth),
            Layout.Text(row._message.Content).Grow());
        return node.MakeClickable(SelectMessage, Frames.CreateHoverBackground(RowBackground.Radius));

        void SelectMessage() => node.GetAbove<ModerationPage>()!.OnClick(row._index);
    }

    public void Show(ModerationPage controller, int index)
    {
        _index = index;
        _message.SetInfo(PlayerName.EscapeMarkup(controller[index].Login), controller[index].Login, controller[index].Content);
        _background.ShowSelected(controller.SelectedMessage == controller[index]);
    }
}
