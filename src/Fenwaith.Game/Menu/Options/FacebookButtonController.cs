namespace Fenwaith.Game;

/// <summary>The way to the players' page, for those who have not been there yet.</summary>
public sealed class FacebookButtonController : ProfilePanel
{
    protected override void Show()
    {
        if (UserSettings.Instance.IsFacebookLiked) Node.IsOn = false;
    }

    public static void OnClickLikeUs()
    {
        if (!MenuManager.ShowFenwaithFBLink()) return;
        UserSettings.Instance.IsFacebookLiked = true;
        BackEndManager.Instance?.SendFacebook();
    }
}
