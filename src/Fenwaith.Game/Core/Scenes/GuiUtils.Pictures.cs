namespace Fenwaith.Game;

// Methods for images over the battle, and for nodes in front of a camera
public static partial class GuiUtils
{
    private const float FadeStart = 0.5f;

    /// <summary>Returns the centre of an image on the screen, in pixels.</summary>
    public static Vector3 GetScreenPointOfCenteredGuiTexture(ViewportPicture guiTxtr)
    {
        var at = guiTxtr.Node.Position;
        var corner = new Vector2(at.X * Screen.Width, at.Y * Screen.Height) + guiTxtr.PixelOffset;
        return new(corner + guiTxtr.Size * 0.5f, at.Z);
    }

    public static Vector2 GetGuiTextureSize(ViewportPicture guiTxtr) => guiTxtr.Size;

    /// <summary>Resizes an image and centres it on its node.</summary>
    public static void SetGuiTextureSize(ViewportPicture guiTxtr, Vector2 size)
    {
        guiTxtr.Size = size;
        guiTxtr.PixelOffset = size * -0.5f;
    }

    public static void SetGuiTextureWidth(ViewportPicture guiTxtr, float newWidth) => guiTxtr.Size = guiTxtr.Size with { X = newWidth };

    /// <param name="pos">Position of the image's centre, in pixels from its node.</param>
    public static void SetGuiTextureToPosition(ViewportPicture guiTxtr, Vector2 pos) =>
        guiTxtr.PixelOffset = pos - guiTxtr.Size * 0.5f;

    /// <param name="scaleFactor">Number of pixels by which the image grows per second.</param>
    public static void ScaleGuiTexture(ViewportPicture guiTxtr, Vector2 pos, float scaleFactor, float deltaTime)
    {
        SetGuiTextureSize(guiTxtr, GetGuiTextureSize(guiTxtr) + new Vector2(scaleFactor * deltaTime));
        SetGuiTextureToPosition(guiTxtr, pos);
    }

    public static void ScaleGuiTexturePixelInset(ViewportPicture guiTxtr, float scaleFactor)
    {
        guiTxtr.PixelOffset *= scaleFactor;
        guiTxtr.Size *= scaleFactor;
    }

    /// <summary>Scales an image with the screen's height. Call this only once, because each call scales the image again.</summary>
    public static void ResizeGuiTextureByScreen(ViewportPicture? guiTxtr)
    {
        if (guiTxtr.OrNull() != null) SetGuiTextureSize(guiTxtr!, guiTxtr!.Size * ScreenScale);
    }

    public static void ShowFadeableGuiTexture(ViewportPicture guiTxtr)
    {
        guiTxtr.IsEnabled = true;
        ColorUtils.SetGuiTextureColorAlpha(guiTxtr, FadeStart);
    }

    /// <summary>Fades an image out, then hides it. Call this in every frame.</summary>
    /// <param name="fadeSpeed">Opacity that the image loses per second.</param>
    public static void FadeGuiTextureIfAny(ViewportPicture guiTxtr,
        float activationTime, float timeToStartFading, float fadeSpeed, float deltaTime)
    {
        if (!guiTxtr.IsEnabled || Clock.Now < activationTime + timeToStartFading) return;
        var alpha = guiTxtr.Color.A - fadeSpeed * deltaTime;
        if (alpha <= 0) guiTxtr.IsEnabled = false;
        else ColorUtils.SetGuiTextureColorAlpha(guiTxtr, alpha);
    }

    /// <param name="pos">Position on the screen in pixels.</param>
    public static void SetUiObjToPosition(Camera uiCamera, Node obj, Vector2 pos) =>
        SetUiPosition(uiCamera, obj, new(pos.X / Screen.Width, pos.Y / Screen.Height, 0));

    /// <param name="viewportPos">X and Y are the position on the screen, from 0 to 1. Z is the distance from the camera in metres.</param>
    public static void SetUiPosition(Camera uiCamera, Node trans, Vector3 viewportPos)
    {
        var (from, direction) = uiCamera.RayThrough(new(viewportPos.X * Screen.Width, viewportPos.Y * Screen.Height));
        trans.Position = from + direction * (viewportPos.Z / Vector3.Dot(direction, uiCamera.Node.Forward));
    }
}
