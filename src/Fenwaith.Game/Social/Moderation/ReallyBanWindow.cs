namespace Fenwaith.Game;

/// <summary>Asks a moderator for confirmation before a player is banned from the chat or the game.</summary>
public sealed class ReallyBanWindow : Component
{
    /// <summary>Question whether to ban the player, with their name.</summary>
    public required Label UserLogin { get; init; }
    public required Label Reason { get; init; }

    private string _login = "";
    private Action<string>? _onConfirm;

    /// <param name="banFromServer">Action that bans the player from the game. If null, they are only banned from the chat.</param>
    public void ShowWindow(string login, Action<string>? banFromServer = null)
    {
        _login = login.Trim();
        _onConfirm = banFromServer ?? BanManagerController.BanInChat;
        UserLogin.Text = UiText.ConfirmBan.Format(PlayerName.EscapeMarkup(_login));
        Reason.Text = banFromServer == null ? UiText.BanInChatEffect : UiText.BanOnServerEffect;
    }

    public static void HideWindow() => GameWindow.BanConfirmation.Hide();
    public static void CancelBan() => HideWindow();

    public void BanThisUser()
    {
        HideWindow();
        if (_login != "") _onConfirm?.Invoke(_login);
    }
}
