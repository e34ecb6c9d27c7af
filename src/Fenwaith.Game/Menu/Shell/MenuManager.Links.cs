namespace Fenwaith.Game;

/// <summary>Opens web pages and the player's email program.</summary>
public sealed partial class MenuManager
{
    public static bool ShowFenwaithFBLink() => OpenLink(AppConstant.FacebookUrl);
    public static void ShowFenwaithForum() => OpenLink(AppConstant.ForumUrl);
    public static void ShowFenwaithPrivacyPolicy() => OpenLink(AppConstant.PrivacyPolicyUrl);

    /// <summary>Opens the player's email program with a message to the developers.</summary>
    public static void SendEmail()
    {
        var address = AppConstant.FeedBackEmail;
        if (address == "")
        {
            OpenLink("");
            return;
        }
        var nick = Preferences.GetText(AppManager.NickPreferenceKey);
        var subject = string.Create(CultureInfo.InvariantCulture, $"Feedback {nick} {AppConstant.VersionCode}");
        var body = AppManager.FeedBackMailBody;
        OpenLink($"mailto:{address}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}", address);
    }

    /// <summary>Opens a link in the browser or another program. If that fails, tells the player why.</summary>
    /// <param name="copyableText">Text that the player can copy if no program can open the link; by default the link itself.</param>
    /// <returns>Whether the link was opened.</returns>
    public static bool OpenLink(string link, string? copyableText = null)
    {
        if (link is "" or ['/', ..]) WindowManager.ShowWindowSystemMessage()?.ShowNoSuchPage(); // no address has been configured
        else if (App.OpenLink(link)) return true;
        else WindowManager.ShowWindowSystemMessage()?.ShowLinkNotOpened(copyableText ?? link);
        return false;
    }
}
