namespace Fenwaith.Game;

/// <summary>The damage of one hit: it rises beside the vehicle's label and fades.</summary>
public sealed class HitOTM : Component
{
    private const float Appears = 0.1f, Stays = 0.5f, Ends = 1.3f, Jitter = 0.0075f, BesideLabel = 16, Near = 50, Far = 160;

    private OtmManager OTMManager = null!;
    private Node tankTextTransform = null!;
    private OtmLabel _label = null!;
    private int _side;
    private float HitPosY, DefaultY, actual_random_x;
    private double HitTime = double.NegativeInfinity;
    private bool must_hide;

    public required Label guiText { get; init; }

    /// <summary>Size of the number over a vehicle that is near, and over a far one.</summary>
    public int NearSize { get; init; } = 26;
    public int FarSize { get; init; } = 16;
    public bool IsVisible => Node.IsOn;

    /// <summary>Seconds until it can be taken again; far below 0 for one that was never shown.</summary>
    public double TimeToEnd => HitTime + Ends - Clock.Now;

    /// <param name="number">Even ones stand left of the label, odd ones right of it and higher.</param>
    internal void Setup(int number, OtmManager manager, Node tank_text_transform, OtmLabel label)
    {
        (OTMManager, tankTextTransform, _label) = (manager, tank_text_transform, label);
        (_side, DefaultY) = (number % 2 * 2 - 1, number % 2 * 0.04f);
        guiText.Color = manager.HPColor;
        Node.IsOn = false;
    }

    public void Show(int Points)
    {
        if (!OTMManager.Use || must_hide) return;
        guiText.Text = "-" + StringCache.Instance.GetInt(Points);
        guiText.FontSize = (int)float.Lerp(NearSize, FarSize, Math.Clamp((OTMManager.DistanceTo(tankTextTransform.Position) - Near) / (Far - Near), 0, 1));
        (HitPosY, HitTime, actual_random_x) = (DefaultY, Clock.Now, Dice.Real(-Jitter, Jitter));
        Node.IsOn = true;
        Place();
    }

    public void Hide() => Node.IsOn = false;

    public void HidewithDelay(float delay)
    {
        Hide();
        if (must_hide) return;
        must_hide = true;
        OTMManager.After(delay, () => must_hide = false);
    }

    public override void LateFrame()
    {
        HitPosY += OTMManager.HPSpeed * Clock.Delta;
        Place();
    }

    private void Place()
    {
        var age = (float)(Clock.Now - HitTime);
        if (age >= Ends || tankTextTransform.IsGone || !OTMManager.TryProject(tankTextTransform.Position, out var view))
        {
            Hide();
            return;
        }
        var beside = _side * (_label.Reach + guiText.TextSize.X / 2 + BesideLabel);
        Node.Position = new(MathF.Round((view.X + actual_random_x) * Screen.Width + beside), MathF.Round((view.Y + OtmManager.LabelAbove + HitPosY) * Screen.Height), 0);
        guiText.Color = guiText.Color with { A = age < Appears ? age / Appears : age < Stays ? 1 : (Ends - age) / (Ends - Stays) };
    }
}
