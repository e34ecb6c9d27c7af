namespace Fenwaith.Game;

/// <summary>Asks a moderator for confirmation before a player is banned from the chats or the game.</summary>
public class BanWindow : Component
{
    private string _nick = "";
    private Action<string>? _ban;

    public required Label QuestionLabel { get; init; }

    /// <summary>Explains what the player can't do any more.</summary>
    public required Label EffectLabel { get; init; }

    internal static void AskToBanFromChats(string nick) => Ask(nick, UiText.BanInChatEffect, BanFromChats);

    internal static void BanFromChats(string nick) => BackEndManager.Instance?.Players.BanFromChat(nick, isBanned =>
        MenuMessageWindow.Open()?.Show(
            isBanned ? SystemMessages.BanSuccesfull : SystemMessages.BanRefused, values: PlayerName.EscapeMarkup(nick)));

    /// <param name="effect">Explains what the player can't do any more.</param>
    /// <param name="ban">Called with the player's nick if the moderator confirms.</param>
    internal static void Ask(string nick, Phrase effect, Action<string> ban) =>
        GameWindow.BanConfirmation.Show<BanWindow>()?.Show(nick.Trim(), effect, ban);

    protected void Show(string nick, Phrase effect, Action<string> ban)
    {
        _nick = nick;
        _ban = ban;
        QuestionLabel.Text = UiText.ConfirmBan.Format(PlayerName.EscapeMarkup(nick));
        EffectLabel.Text = effect;
    }

    public void Confirm()
    {
        Hide();
        if (_nick != "") _ban?.Invoke(_nick);
    }

    public static void Hide() => GameWindow.BanConfirmation.Hide();
}
