using Engine.Objects;
using Game.Guided.Talking;

namespace Game.Guided.Lessons;

/// <summary>Teaches to make something: the guides tell what is missing, and show the way to it step by step.</summary>
public class DIYTutorial : Lesson
{
    [Setup] private Dialogue introductionDialogues = null!;

    protected override IEnumerator<Wait> Introduce() => Say(introductionDialogues);
}
