namespace Fenwaith.Game;

public static class WebLinks
{
    /// <summary>Opens a link in the browser or another program. If that fails, tells the player why.</summary>
    /// <param name="copyableText">Text that the player can copy if no program can open the link; by default the link itself.</param>
    public static bool Open(string link, string? copyableText = null)
    {
        var isConfigured = link is not ("" or ['/', ..]);
        if (isConfigured && App.OpenLink(link)) return true;
        var window = MenuMessageWindow.Open();
        if (isConfigured) window?.ShowLinkNotOpened(copyableText ?? link);
        else window?.Show(SystemMessages.NoSuchPage);
        return false;
    }

    public static void WriteToDevelopers()
    {
        var address = AppConstant.FeedBackEmail;
        if (address == "")
        {
            Open("");
            return;
        }
        var nick = Preferences.GetText(ProfileKeys.AccountName);
        var subject = string.Create(CultureInfo.InvariantCulture, $"Feedback {nick} {AppConstant.VersionCode}");
        var body = AppManager.FeedBackMailBody;
        Open($"mailto:{address}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}", address);
    }
}
