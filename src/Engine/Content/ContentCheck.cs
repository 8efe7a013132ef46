using Engine.Animation;
using Engine.Objects;

namespace Engine.Content;

/// <summary>Creates everything that content defines and reports all errors with file and line.</summary>
public static class ContentCheck
{
    /// <summary>
    /// Checks the folders together with all packs, prints every error and returns the exit code for the command line.
    /// Physics and drawing layers must be defined before.
    /// </summary>
    public static int Run(IEnumerable<string> folders, IEnumerable<string> packs)
    {
        var errors = FindErrors(folders, packs);
        Console.WriteLine(errors.Count switch
        {
            0 => "The content has no errors",
            1 => "The content has 1 error",
            var count => $"The content has {count} errors"
        });
        return errors.Count == 0 ? 0 : 1;
    }

    /// <summary>Returns all errors, sorted by file and line. They are logged as well.</summary>
    public static IReadOnlyList<string> FindErrors(params IEnumerable<string> folders) => FindErrors(folders, packs: []);

    internal static IReadOnlyList<string> FindErrors(IEnumerable<string> folders, IEnumerable<string> packs)
    {
        var library = new Library(folders, isChecking: true);
        foreach (var pack in packs) CheckRules(library, library.AddPack(pack));
        Assets.Open(library);
        CreateEverything(library);
        return [.. library.Errors.All.Select(fault => $"{fault.Origin}: {fault.Problem}")];
    }

    /// <summary>Checks the rules for downloaded packs, so that a developer sees a violation before players do.</summary>
    private static void CheckRules(Library library, ContentFolder pack)
    {
        var rules = new PackRules();
        foreach (var file in Directory.EnumerateFiles(pack.Path, "*.json", SearchOption.AllDirectories))
            Attempt(library, file, () => rules.Check(pack.ReadWhole(file)));
        library.Catalogue.ReportOverridden(pack, library.Errors);
    }

    private static void CreateEverything(Library library)
    {
        var catalogue = library.Catalogue;
        foreach (var key in library.GetKeys(typeof(SceneObject))) library.Get(typeof(SceneObject), key);
        foreach (var type in catalogue.AssetTypes)
            foreach (var asset in catalogue.GetAssets(type)) library.Get(type, asset.Key);
        foreach (var controller in AnimationLibrary.Names) AnimationLibrary.Find(controller);
        foreach (var (name, file) in catalogue.Folders.SelectMany(folder => folder.Scenes))
            Attempt(library, file, () => library.BuildScene(name));
        foreach (var (name, file) in catalogue.Folders.SelectMany(folder => folder.Rooms))
        {
            Attempt(library, file, () => library.ReadRoom(name));
            if (!catalogue.Folders.Any(folder => folder.Scenes.ContainsKey(name)))
                library.Errors.Report(new Origin(ContentFolder.GetShortPath(file), 0), $"There is no scene \"{name}\" for this room");
        }
        foreach (var (key, template) in
            catalogue.Folders.Where(folder => IsNotOverridden(library, folder)).SelectMany(folder => folder.Templates))
            if (!ContentFolder.IsPlaceable(key) && !library.IsExtended(template))
                library.Errors.Report(template.Origin, $"\"{key}\" can only be extended, and nothing does");
    }

    /// <summary>
    /// Whether no earlier folder overrides a scene of this one. If it does, templates for that scene would wrongly seem unused.
    /// </summary>
    private static bool IsNotOverridden(Library library, ContentFolder folder) =>
        !library.Catalogue.Folders.TakeWhile(other => other != folder).Any(other => other.Scenes.Keys.Any(folder.Scenes.ContainsKey));

    private static void Attempt(Library library, string file, Action action)
    {
        try { action(); }
        catch (ContentException fault) { library.Errors.Report(fault); }
        catch (Exception failure) { library.Errors.Report(new Origin(ContentFolder.GetShortPath(file), 0), failure.Message); }
    }
}
