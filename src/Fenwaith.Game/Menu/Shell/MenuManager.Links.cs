namespace Fenwaith.Game;

/// <summary>Ways out of the game: pages of the web, and mail.</summary>
public sealed partial class MenuManager
{
    public static void ShowFenwaithFBLink() => App.OpenLink(AppConstant.FacebookUrl);
    public static void ShowFenwaithForum() => App.OpenLink(AppConstant.ForumUrl);
    public static void ShowFenwaithPrivacyPolicy() => App.OpenLink(AppConstant.PrivacyPolicyUrl);

    /// <summary>Opens the system's mail program with a letter to the makers.</summary>
    public static void SendEmail()
    {
        var subject = string.Create(CultureInfo.InvariantCulture, $"Feedback {Preferences.Text(AppManager.NickPreference)} {AppConstant.VersionCode}");
        App.OpenLink($"mailto:{AppConstant.FeedBackEmail}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(AppManager.FeedBackMailBody)}");
    }
}
