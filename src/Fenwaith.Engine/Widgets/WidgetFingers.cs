namespace Fenwaith.Engine;

/// <summary>Lets several fingers press buttons, so that one can drive while another fires.</summary>
/// <remarks>The pointer also counts as a finger, but <see cref="WidgetPointer"/> handles it.</remarks>
internal sealed class WidgetFingers(WidgetSearch search)
{
    private readonly ButtonPress[] _presses =
        [.. Enumerable.Range(0, TouchInput.MaxFingers).Select(_ => new ButtonPress(search))];

    public void Update()
    {
        foreach (var press in _presses) press.Filter.WatchLastPress();
        foreach (var touch in Controls.Touches)
            if (touch.Finger != TouchInput.PointerFinger) UpdateFinger(touch, _presses[touch.Finger]);
    }

    private void UpdateFinger(in Touch touch, ButtonPress press)
    {
        press.Filter.MoveTo(touch.Position);
        if (touch.Phase == TouchPhase.Began)
        {
            var startButton = WidgetSearch.FindButton(touch.StartWidget);
            if (startButton is { IsPressed: false }) press.Begin(startButton);
        }
        if (touch.Phase != TouchPhase.Ended) return;
        var releasedButton = press.End();
        var buttonBelowFinger = WidgetSearch.FindButton(search.FindWidgetAt(touch.Position));
        if (releasedButton != null && releasedButton == buttonBelowFinger) releasedButton.Click();
    }
}
