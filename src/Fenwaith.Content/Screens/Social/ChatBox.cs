namespace Fenwaith.Content;

/// <summary>The messages of a chat, with a text field below them.</summary>
internal static class ChatBox
{
    private const int MaxMessageLength = 200;

    public static TextEntry CreateEntry() => new() { MaxLength = MaxMessageLength };

    /// <param name="sendMessage">Sends the message. Returns false if the player has to correct the text.</param>
    /// <param name="entry">The text field, if the caller needs access to it.</param>
    public static Node Build(
        ChatTab tab, Func<IEnumerable<ChatMessage>> getMessages, Func<string, bool> sendMessage, Phrase? hint = null,
        TextEntry? entry = null)
    {
        entry ??= CreateEntry();
        var view = new ChatView { Tab = tab, Text = new(), GetMessages = getMessages };
        var textField = TextFields.BuildFieldWithButton(entry, hint ?? UiText.WriteMessage, IconSet.Send, SubmitMessage);
        return ScrollViews.BuildChat(textField, view.Text).With(view);

        void SubmitMessage()
        {
            if (sendMessage(entry.Text)) entry.Text = "";
            // scrolls to the player's own message, or to the reason why it wasn't sent
            view.ScrollToNewest();
        }
    }
}
