using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Small helpers that no page of the game needs yet: a hint where to tap, help in two languages, and a picture that goes when it has been seen.</summary>
public sealed class SmallHelpScene : VisualScene
{
    public override Node Build()
    {
        TextureDyna picture = null!;
        TeamHelpPanel help = null!;
        var (english, russian) = (Kit.Value("Two of you fight side by side."), Kit.Value("Вы сражаетесь вдвоём, бок о бок."));
        russian.IsOn = false;
        var seen = Parts.VehiclePicture(Tanks.Seth, 300).With(new Button { Clicked = () => picture.StartDeactivateTexture() });
        picture = new() { texture = seen };
        help = new() { engHelp = english, rusHelp = russian };
        var hand = Library.Find<Template>(TapPointerController.HandPath)!.Make();
        var motions = new Motions();
        var hint = new Node("Hint", on: false) { motions, hand }.Fill();
        return new("Small")
        {
            new Node("Screen")
            {
                new ScreenLayer(), Frames.Ground(),
                Kit.Column(
                    Kit.Column(seen).With(picture), Kit.Column(english, russian).With(help),
                    Kit.Row(Buttons.Quiet(Phrase.Same("English"), help.OnClickENG), Buttons.Quiet(Phrase.Same("Русский"), help.OnClickRUS)).Gap(12),
                    Buttons.Main(Phrase.Same("Tap here"), TapHereIndicator.SetAsTapped).And(hint).With(new TapHereIndicator { anim = motions })).Gap(24).Across(0),
            },
        };
    }

    public override IEnumerator<Wait> Play()
    {
        TapHereIndicator.Instance!.PlayAnimation();
        yield return Wait.Seconds(3);
        yield return Photograph("hint");
        Find<TeamHelpPanel>().OnClickRUS();
        Find<TextureDyna>().StartDeactivateTexture();
        yield return Wait.Seconds(0.2);
        yield return Photograph("russian");
    }
}
