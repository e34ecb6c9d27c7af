using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class LinkTests : IDisposable
{
    /// <summary>Removes the environment variable, because other tests run in the same process.</summary>
    public void Dispose() => Environment.SetEnvironmentVariable("FENWAITH_WEB", null);

    [Theory, ExpectsErrors("Can't open https://fenwaith.example")]
    [InlineData("", false, "")]
    [InlineData("https://fenwaith.example/", false, "https://fenwaith.example/community")]
    [InlineData("https://fenwaith.example", true, "")]
    public void Community_link_opens_the_browser_or_explains_why_not(string websiteAddress, bool hasBrowser, string linkToCopy)
    {
        Environment.SetEnvironmentVariable("FENWAITH_WEB", websiteAddress);
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        Uri? openedLink = null;
        App.LinkOpener = link => openedLink = hasBrowser ? link : throw new InvalidOperationException("no browser");
        FacebookButtonController.OnClickLikeUs();
        game.Advance(0.5);
        Assert.Equal((hasBrowser, hasBrowser), (openedLink != null, UserSettings.Instance.IsFacebookLiked));
        if (hasBrowser) return;

        var window = SignedInGame.Window!;
        var expectedMessage = websiteAddress == "" ? SystemMessages.NoSuchPage : SystemMessages.LinkNotOpened;
        Assert.Equal(expectedMessage.Title, window.TitleLabel.Text);
        Assert.Equal(linkToCopy, window.FirstField.Input.Entry.Text);
    }
}
