using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows small widgets that no page uses yet: a help text in two languages, and an image that disappears when it is clicked.
/// </summary>
public sealed class UnusedWidgetsScene : VisualScene
{
    public override Node Build()
    {
        TextureDyna clickableImage = null!;
        TeamHelpPanel helpPanel = null!;
        var englishText = Layout.BuildValue("Two of you fight side by side.");
        var russianText = Layout.BuildValue("Вы сражаетесь вдвоём, бок о бок.");
        russianText.IsOn = false;
        var imageNode = VehicleViews.BuildImage(Tanks.Seth, 300)
            .With(new Button { Clicked = () => clickableImage.StartDeactivateTexture() });
        clickableImage = new() { texture = imageNode };
        helpPanel = new() { engHelp = englishText, rusHelp = russianText };
        return new("Small")
        {
            new Node("Screen")
            {
                new ScreenLayer(),
                Backdrops.BuildBackground(),
                Layout.Column().Gap(24).CrossAlign(Alignment.Centre).WithChildren(
                    Layout.Column(imageNode).With(clickableImage),
                    Layout.Column(englishText, russianText).With(helpPanel),
                    Layout.Row().Gap(12).WithChildren(
                        Buttons.BuildSecondaryButton(Phrase.FromText("English"), helpPanel.OnClickENG),
                        Buttons.BuildSecondaryButton(Phrase.FromText("Русский"), helpPanel.OnClickRUS))),
            },
        };
    }

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.ForSeconds(0.2);
        yield return TakeScreenshot("english");
        FindComponent<TeamHelpPanel>().OnClickRUS();
        FindComponent<TextureDyna>().StartDeactivateTexture();
        yield return Wait.ForSeconds(0.2);
        yield return TakeScreenshot("russian");
    }
}
