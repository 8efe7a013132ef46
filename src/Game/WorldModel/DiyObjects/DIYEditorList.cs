/*
 * Routes reading and saving of an object's angle, scale and display name to the one editor
 * registered for its kind. The map is static, so an entry stays until it is removed. Without an
 * editor, reads return false with defaults, and saves are dropped silently.
 */
using System.Numerics;

namespace Game.WorldModel.DiyObjects;

/// <summary>Finds the <see cref="IDIYObjectEditor"/> that saves players' changes to objects of a kind.</summary>
public static class DIYEditorList
{
    private static readonly Dictionary<DiyObjectType, IDIYObjectEditor> editorMap = [];

    /// <summary>
    /// A later editor of the same kind replaces the earlier one, where Dictionary.Add would throw.
    /// </summary>
    public static void Add(IDIYObjectEditor editor) => editorMap[editor.DiyObjectType] = editor;

    public static void Remove(IDIYObjectEditor editor) => editorMap.Remove(editor.DiyObjectType);

    public static bool HasDIYEditor(DiyObjectType type) => editorMap.ContainsKey(type);

    public static bool GetSavedObjectData(DiyObjectType type, string name, out float rotation, out Vector3 scale)
    {
        if (editorMap.TryGetValue(type, out var editor)) return editor.GetSavedObjectData(name, out rotation, out scale);
        rotation = 0;
        scale = Vector3.One;
        return false;
    }

    public static void SaveEditedObjectData(DiyObjectType type, string name, float rotation, Vector3 scale) =>
        editorMap.GetValueOrDefault(type)?.SaveEditedObjectData(name, rotation, scale);

    public static bool GetSavedDisplayName(DiyObjectType type, string name, out string displayName)
    {
        if (editorMap.TryGetValue(type, out var editor)) return editor.GetSavedDisplayName(name, out displayName);
        // "Cat#42" gives "Cat", so DIYObjectLibrary.GetTakenNamesFor can use the name without
        // checking the result.
        displayName = DIYObjectLibrary.GetNameWithoutDeviceId(name);
        return false;
    }

    public static void SaveDisplayName(DiyObjectType type, string name, string displayName) =>
        editorMap.GetValueOrDefault(type)?.SaveDisplayName(name, displayName);
}
