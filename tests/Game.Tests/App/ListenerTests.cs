/*
 * Tours many scenes and looks for destroyed objects that static delegates still refer to. After
 * each visit, FindListeners reads the static delegate fields of two assemblies by reflection, and
 * IsDestroyed judges the target of each listener. Leaks are gathered over the whole tour and
 * reported together.
 */
using System.Reflection;
using Engine.Objects;
using Engine.Platform;
using Game.Tests.Behaviours;

namespace Game.Tests.App;

public sealed class ListenerTests
{
    private const string CancelledPhotoTutorial = """
        Serialized_DIY_Picnic_Scene, wait 0.5, tap Interface/Wish, wait 0.5, tap Guides/Next, wait 0.5
        tap Guides/Pictures/GoOn, wait 0.5, tap Create, wait 0.8, tap ThingsPage/TakePhoto
        """;

    /// <summary>
    /// Each entry is put after "scene " in a script, so it can be a bare name or, like the photo
    /// tutorial, a name followed by more steps.
    /// </summary>
    private static readonly string[] Visits =
    [
        "Main", "Serialized_Home", "Main", "Serialized_Theme_Garden", "MainMenu", "Serialized_Cafe", "Serialized_Bathroom",
        "Serialized_Bedroom", "Serialized_Shop", "Serialized_Theme_Meadow", "Serialized_DIY_House_EmptyHouse", CancelledPhotoTutorial,
        "MainMenu",
    ];

    [Fact]
    public void Destroyed_objects_do_not_stay_subscribed_to_static_events()
    {
        using var game = new HeadlessGame(
            new DollsHouse(), new GameOptions { Scene = "MainMenu", ContentFolders = [Playroom.GameContent] });
        var leaks = new HashSet<string>();
        foreach (var visit in Visits)
        {
            game.Play($"scene {visit}");
            game.Run(1);
            foreach (var listener in FindListeners())
                if (IsDestroyed(listener.Target)) leaks.Add($"{listener.Method.DeclaringType}.{listener.Method.Name} on {listener.Target}");
        }
        Assert.True(leaks.Count == 0, string.Join('\n', leaks));
    }

    /// <summary>
    /// Field-like events keep their delegate in a private static field, hence NonPublic. Open
    /// generic types are left out because their static fields can't be read, and a null field
    /// yields no listeners.
    /// </summary>
    private static IEnumerable<Delegate> FindListeners() =>
        from assembly in new[] { typeof(DollsHouse).Assembly, typeof(Scenes).Assembly }
        from type in assembly.GetTypes()
        where !type.ContainsGenericParameters
        from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
        where typeof(Delegate).IsAssignableFrom(field.FieldType) && !type.Name.StartsWith('<')
        from listener in ((Delegate?)field.GetValue(null))?.GetInvocationList() ?? []
        select listener;

    /// <summary>
    /// A listener that is a static method has no target, so it holds no object. The fields of a
    /// lambda's holder are searched one level deep.
    /// </summary>
    private static bool IsDestroyed(object? target) => target switch
    {
        IDestroyable destroyable => destroyable.IsDestroyed,
        null => false,
        // An object that holds the captured variables of a lambda.
        _ => target.GetType().Name.StartsWith('<')
            && target.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Any(field => field.GetValue(target) is IDestroyable { IsDestroyed: true }),
    };
}
