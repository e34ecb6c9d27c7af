namespace Fenwaith.Game;

/// <summary>Shows an image for a moment, and plays its animation from the start.</summary>
internal sealed class BriefFlash(float seconds)
{
    private double _endTime;

    public void Play(Node image)
    {
        _endTime = Clock.Now + seconds;
        image.IsOn = true;
        if (image.Get<Animator>() is not { } animator) return;
        animator.Set("state", 0);
        animator.Set("state", 1);
    }

    /// <summary>Hides the image once its time is over. Called every frame.</summary>
    public void Update(Node image)
    {
        if (image.IsOn && Clock.Now >= _endTime) image.IsOn = false;
    }
}
