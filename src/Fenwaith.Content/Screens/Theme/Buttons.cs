namespace Fenwaith.Content;

/// <summary>Buttons in the game's looks.</summary>
public static class Buttons
{
    public static readonly Vector2 Size = new(180, 55);

    /// <summary>The one filled button of a screen: what most players want next.</summary>
    public static Node Main(string text, Vector3 at, Action clicked, Vector2? size = null, Sketch? sign = null) => Make(text, at, clicked, size ?? Size, sign, isMain: true);

    public static Node Quiet(string text, Vector3 at, Action clicked, Vector2? size = null, Sketch? sign = null) => Make(text, at, clicked, size ?? Size, sign, isMain: false);

    private static Node Make(string text, Vector3 at, Action clicked, Vector2 size, Sketch? sign, bool isMain)
    {
        var label = Frames.Text(text, Theme.Body, weight: FontWeight.SemiBold);
        var plate = new Plate { Radius = 10, ShadowReach = 11, ShadowDrop = 4 };
        var face = new Node("Face", size: size) { plate };
        var gap = sign != null && text != "" ? Theme.Gap : 0;
        var room = sign == null ? 0 : size.Y * 0.46f + gap;
        Sign? drawn = null;
        if (sign != null)
        {
            var node = Frames.Sign(sign, size.Y * 0.46f, new(-(label.TextSize.X + gap) / 2, 0, 0));
            drawn = node.Get<Sign>();
            face.Add(node);
        }
        face.Add(new Node("Text", at: new(room / 2, 0, 0), size: size) { label });
        var button = new Button { Clicked = clicked };
        return new Node(text == "" ? "Button" : text, at: at, size: size) { button, new ButtonLook { Button = button, Plate = plate, Label = label, Sign = drawn, IsMain = isMain }, face };
    }
}
