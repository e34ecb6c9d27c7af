namespace Fenwaith.Game;

/// <summary>Button that opens the game's page on a social network. Hidden once the player has opened that page.</summary>
public sealed class FacebookButtonController : ProfilePanel
{
    protected override void ShowValues()
    {
        if (UserSettings.Instance.IsFacebookLiked) Node.IsOn = false;
    }

    public static void OnClickLikeUs()
    {
        if (!WebLinks.Open(AppConstant.FacebookUrl)) return;
        UserSettings.Instance.IsFacebookLiked = true;
        BackEndManager.Instance?.Settings.ReportSocialPageVisit();
    }
}
