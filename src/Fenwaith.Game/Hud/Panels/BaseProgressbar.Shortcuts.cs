namespace Fenwaith.Game;

// Shortcuts with fixed arguments.
public sealed partial class BaseProgressbar
{
    public bool ShowNow => IsVisible;
    public void ActivateProgressbar() => IsVisible = true;
    public void DeactivateProgressbar() => IsVisible = false;
    public void SetMyProgressbar(float progress) => ShowProgress(isEnemyBase: false, progress);
    public void SetEnemyProgressbar(float progress) => ShowProgress(isEnemyBase: true, progress);
    public void SetWarrningAsMyBaseCaptured() => ShowAttack(isEnemyBase: false, isAttacked: true);
    public void DeactivateWarrningMyBaseCaptured() => ShowAttack(isEnemyBase: false, isAttacked: false);
    public void SetWarrningAsEnemyBaseCaptured() => ShowAttack(isEnemyBase: true, isAttacked: true);
    public void DeactivateWarrningEnemyBaseCapture() => ShowAttack(isEnemyBase: true, isAttacked: false);
}
