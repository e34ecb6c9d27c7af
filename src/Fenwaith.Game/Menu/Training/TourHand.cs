namespace Fenwaith.Game;

internal sealed class TourHand(Template template)
{
    private Target? _target;

    private sealed record Target(Node Hand, Button? Button, Action OnPressed);

    public void PointAt(Node buttonNode, Action onPressed)
    {
        Hide();
        _target = new(template.Instantiate(buttonNode), buttonNode.Get<Button>(), onPressed);
        _target.Button?.Clicked += onPressed;
    }

    public void Hide()
    {
        if (_target is not { } target) return;
        target.Button?.Clicked -= target.OnPressed;
        target.Hand.Destroy();
        _target = null;
    }
}
