namespace Fenwaith.Game;

/// <summary>A text field of the message window, with a label above it. Hidden if the message doesn't need one.</summary>
public sealed record MessageField(Node Node, Label Name, IEntryField Input)
{
    public void Show(MessageFieldSettings? entry)
    {
        Node.IsOn = entry != null;
        if (entry == null) return;
        Name.Text = entry.Name;
        Input.Entry.Text = "";
        Input.Entry.IsMasked = entry.IsMasked;
        Input.Entry.MaxLength = entry.MaxLength;
        Input.ClearError();
    }
}
