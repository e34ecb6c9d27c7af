namespace Fenwaith.Game;

/// <summary>A labelled text field of the message window. Hidden if the message doesn't need it.</summary>
public sealed record MessageField(Node Node, Label Name, IEntryField Input)
{
    public string Text { get => Input.Entry.Text; set => Input.Entry.Text = value; }

    public void ShowError(string reason) => Input.ShowError(reason);

    public void Show(MessageFieldSettings? settings)
    {
        Node.IsOn = settings != null;
        if (settings == null) return;
        Name.Text = settings.Name;
        Text = "";
        Input.Entry.IsMasked = settings.IsMasked;
        Input.Entry.MaxLength = settings.MaxLength;
        Input.ClearError();
    }
}
