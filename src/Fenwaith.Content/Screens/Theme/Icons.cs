namespace Fenwaith.Content;

public static class Icons
{
    public static Node BuildIcon(VectorIcon icon, float size, Color? color = null) =>
        new Node("Sign", size: new(size, size)) { new Icon { Shape = icon, Color = color ?? Theme.TextColor } }.Size(size, size);
}
