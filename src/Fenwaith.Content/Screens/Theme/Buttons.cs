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
        var label = Frames.Text(text, size.Y < 70 ? Theme.Body : Theme.Lead, weight: FontWeight.SemiBold);
        var plate = new Plate { Radius = 10, ShadowReach = 11, ShadowDrop = 4 };
        var drawn = sign == null ? null : new Sign { Sketch = sign };
        var button = new Button { Clicked = clicked };
        var look = new ButtonLook { Button = button, Plate = plate, Label = label, Sign = drawn, IsMain = isMain };
        var node = new Node(text == "" ? "Button" : text, at: at) { button, look, new Stack { IsRow = true, Across = 0, Along = 0, Pad = new(text == "" ? 0 : 22, 0) }, Frames.Stretched("Face", plate) };
        if (drawn != null) node.Add(new Node("Sign", size: new(size.Y * 0.44f)) { drawn });
        if (text != "") node.Add(new Node("Text") { label });
        node.Area.Fixed = size; // no width: as wide as its text
        return node;
    }
}
