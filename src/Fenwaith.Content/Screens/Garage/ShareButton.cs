namespace Fenwaith.Content;

/// <summary>The button that posts a screenshot to the player's social network, with a notice beside it.</summary>
internal static class ShareButton
{
    /// <param name="settingName">The name of the server setting that allows players to share screenshots here.</param>
    public static Node Build(string settingName)
    {
        var photoShare = new PhotoShare
        {
            SettingName = settingName,
            Button = Buttons.BuildSecondaryButton(UiText.Share, icon: IconSet.Camera, height: Pages.HeaderHeight),
            Notice = Badges.BuildChip(UiText.Shared, Theme.SuccessColor, IconSet.Check),
        };
        photoShare.Notice.IsOn = photoShare.Button.IsOn = false;
        return Layout.Row(photoShare.Notice, photoShare.Button.WhenClicked(photoShare.OnClickShareFB)).Gap(14).With(photoShare)
            .Named("Share");
    }
}
