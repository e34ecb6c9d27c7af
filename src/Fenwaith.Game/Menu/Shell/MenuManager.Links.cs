namespace Fenwaith.Game;

/// <summary>Ways out of the game: pages of the web, and mail.</summary>
public sealed partial class MenuManager
{
    public static bool ShowFenwaithFBLink() => Open(AppConstant.FacebookUrl);
    public static void ShowFenwaithForum() => Open(AppConstant.ForumUrl);
    public static void ShowFenwaithPrivacyPolicy() => Open(AppConstant.PrivacyPolicyUrl);

    /// <summary>Opens the system's mail program with a letter to the makers.</summary>
    public static void SendEmail()
    {
        var address = AppConstant.FeedBackEmail;
        if (address == "")
        {
            Open("");
            return;
        }
        var nick = Preferences.Text(AppManager.NickPreference);
        var subject = string.Create(CultureInfo.InvariantCulture, $"Feedback {nick} {AppConstant.VersionCode}");
        var body = AppManager.FeedBackMailBody;
        Open($"mailto:{address}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}", address);
    }

    /// <summary>Opens a page, or says why it doesn't.</summary>
    /// <param name="shown">What the player can copy when nothing opens it, unless that is the link itself.</param>
    /// <returns>Whether he is on his way there.</returns>
    public static bool Open(string link, string? shown = null)
    {
        if (link is "" or ['/', ..]) WindowManager.ShowWindowSystemMessage()?.ShowNoSuchPage(); // nobody has said where the pages are
        else if (App.OpenLink(link)) return true;
        else WindowManager.ShowWindowSystemMessage()?.ShowNothingOpens(shown ?? link);
        return false;
    }
}
