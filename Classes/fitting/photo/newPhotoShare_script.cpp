#include "Classes/fitting/photo/newPhotoShare.h"
#include "engine/script/Binder.h"

BIND(fitting) {
    module.type<newPhotoShare>("newPhotoShare", base<heroShowLayer>)
        .function<&newPhotoShare::create>("create")
        .method<&newPhotoShare::initWithNode>("initWithNode");
}
