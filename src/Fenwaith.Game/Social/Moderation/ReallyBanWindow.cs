namespace Fenwaith.Game;

/// <summary>Asks a moderator for confirmation before a player is banned from the chat or the game.</summary>
public sealed class ReallyBanWindow : Component
{
    /// <summary>Question whether to ban the player, with their name.</summary>
    public required Label UserLogin { get; init; }
    public required Label Reason { get; init; }

    private string _nick = "";
    private Action<string>? _ban;

    internal static void AskToBanInChat(string nick) =>
        Ask(nick, UiText.BanInChatEffect, BanInChat);

    internal static void BanInChat(string nick) => BackEndManager.Instance?.Players.BanFromChat(
        nick, isBanned => WindowManager.ShowWindowSystemMessage()?.SetLabelBanSuccesfull(nick, isBanned));

    /// <param name="effect">Explains what the player can't do any more.</param>
    /// <param name="ban">Called with the player's nick if the moderator confirms.</param>
    internal static void Ask(string nick, Phrase effect, Action<string> ban) =>
        GameWindow.BanConfirmation.Show<ReallyBanWindow>()?.ShowWindow(nick.Trim(), effect, ban);

    public void ShowWindow(string nick, Phrase effect, Action<string> ban)
    {
        _nick = nick;
        _ban = ban;
        UserLogin.Text = UiText.ConfirmBan.Format(PlayerName.EscapeMarkup(nick));
        Reason.Text = effect;
    }

    public static void HideWindow() => GameWindow.BanConfirmation.Hide();
    public static void CancelBan() => HideWindow();

    public void BanThisUser()
    {
        HideWindow();
        if (_nick != "") _ban?.Invoke(_nick);
    }
}
