namespace Fenwaith.Game;

// What the lobby tells those who wait; the tips for each map are seen while it loads. Each must stay true when the rules change.
public static partial class Words
{
    public static readonly ImmutableArray<Phrase> Tips =
    [
        new("Shells that only graze a vehicle bounce off. Fire at a side that faces you squarely.",
            "Снаряды, попавшие вскользь, отскакивают. Стреляйте в борт, который смотрит прямо на вас."),
        new("Hold an enemy in your sight for three seconds: after that your rockets follow him.",
            "Три секунды держите врага в прицеле, и ваши ракеты полетят за ним."),
        new("A shield lasts for seconds only. Raise it when shells are on their way, not when you set out.",
            "Щит держится всего несколько секунд. Включайте его, когда снаряды уже летят, а не на старте."),
        new("Fences, huts and trees break. Rocks and walls do not: look for cover behind them.",
            "Заборы, хижины и деревья ломаются. Скалы и стены нет: ищите укрытие за ними."),
        new("Stay near the others. Two who fire at one enemy are rid of him before he has loaded again.",
            "Держитесь рядом со своими. Вдвоём вы уничтожите врага, пока он перезаряжается."),
        new("Stand still and look through the scope before you fire at somebody far away.",
            "Прежде чем стрелять издалека, остановитесь и посмотрите в прицел."),
    ];
}
