namespace Fenwaith.Game;

/// <summary>Posts a screenshot to the player's album on the social network, if the server allows it.</summary>
public sealed class PhotoShare : Component
{
    private const string Permissions = "publish_actions,public_profile", AlbumPath = "me/photos", FileName = "Fenwaith.png";
    private const double NoticeSeconds = 1.833;

    /// <summary>Names of the server settings that allow sharing in the showroom and after a battle.</summary>
    public const string ShowroomSetting = "shfbsr", ResultsSetting = "shfbrs";

    /// <summary>Name of the server setting that enables sharing. Its value has to be 1.</summary>
    public required string SettingName { get; init; }
    public required Node Button { get; init; }
    public required Node Notice { get; init; }

    public override void OnFrame() =>
        Button.IsOn = ExternalServices.IsAvailable(ExternalServices.SocialNetwork) && Preferences.GetInteger(SettingName) == 1;

    public void OnClickShareFB() => ExternalServices.SocialNetwork.Start(() =>
    {
        ExternalServices.SocialNetwork.AppActivated();
        ExternalServices.SocialNetwork.SignIn(Permissions, result =>
        {
            if (result.IsSignedIn) Begin(TakeScreenshot());
            else Log.Info($"TakeScreenshot Login Error: {result.Error}");
        });
    });

    private IEnumerator<Wait> TakeScreenshot()
    {
        yield return Wait.UntilDrawn();
        ExternalServices.SocialNetwork.PostMessage(AlbumPath, Screen.TakeScreenshot(), FileName, error =>
        {
            if (error != "")
            {
                Log.Info($"Error Response:\n{error}");
                return;
            }
            Notice.IsOn = true;
            RunAfter(NoticeSeconds, () => Notice.IsOn = false);
        });
    }
}
